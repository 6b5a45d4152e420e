/*
 * Describes a form as data: infoApi names the request that fills it, and each entry of data ties a
 * label to a value field and a text field. Plain fields use one name for both, whereas pickers
 * keep the stored value and the displayed text apart. The pickers show three sources of choices: a
 * dictionary, an API list and a custom dictionary.
 */
import type { FormConfig } from './schema'

/** Sample for the older form: a guest's details. */
export const guestForm: FormConfig = {
  infoApi: { name: 'PatientInfo', param: { ID: 222 } },
  data: [
    { label: '姓名', filed_value: 'PatientName', filed_text: 'PatientName', component: 'field', config: {} },
    { label: '手机号', filed_value: 'Mobile', filed_text: 'Mobile', component: 'field', config: { type: 'tel' } },
    { label: '性别', filed_value: 'Sex', filed_text: 'Sex_Name', component: 'picker', config: {}, pickerColumnsConfig: { type: 'GetDictionary', dicname: 'Sex' }, pickerConfig: { layer_param: ['Sex'], swipe_duration: 10 } },
    {
      label: '推荐平台',
      filed_value: 'RecommendPlatform',
      filed_text: 'RecommendPlatformName',
      component: 'picker',
      config: {},
      pickerColumnsConfig: {
        type: 'Apidata',
        apiName: 'CoPlatformList',
        apiParam: { IsValid: 1 },
        // Converts rows to picker choices; ID 5 with the name A becomes the text 'A---5' with the
        // value 5.
        getApiAfterFun: (rows) => rows.map(({ ID, PlatformName }) => ({ text: `${PlatformName}---${ID}`, value: ID })),
      },
    },
    {
      label: '推荐人',
      filed_value: 'RecommendUser',
      filed_text: 'RecommendUserName',
      component: 'picker',
      config: {},
      pickerColumnsConfig: { type: 'CustomDic', dicname: 'GetUserList' },
      pickerConfig: { title: '推荐人' },
    },
  ],
}
