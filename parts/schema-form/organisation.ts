/*
 * Describes a form as data, with one hook that runs code. Items refer to each other by field name:
 * the switch Register is linked to DingDing through showLink and appears for the value 1, and a
 * choice for DocumentCodeEdit also fills OrgName. Renaming a filed_value therefore means changing
 * these references and the lookup in downLoad too.
 */
import type { FormConfig } from './schema'

/**
 * One object shared by three pickers, so changing it at run time would affect all of them.
 */
const link = { isLink: true, required: true }

/** Sample with all features of a form: an organisation's settings. */
export const organisationForm: FormConfig = {
  infoApi: { name: 'OrgInfo', getParamFun: () => ({ ID: 1 }) },
  data: [
    { label: '机构名称', filed_value: 'OrgName', filed_text: 'OrgName', component: 'field', rules: { required: true }, config: { required: true } },
    { label: '手机号', filed_value: 'Telephone', filed_text: 'Telephone', component: 'field', rules: { required: true, phone: true }, config: { type: 'tel' } },
    { label: '挂号功能', filed_value: 'Register', filed_text: 'Register', component: 'switch', config: { activeValue: 1, inactiveValue: 0 }, showLink: 'DingDing', showValue: [1] },
    { label: '钉钉授权', filed_value: 'DingDing', filed_text: 'DingDing_Name', component: 'picker', config: link, pickerColumnsConfig: { type: 'GetDictionary', dicname: 'authorize' } },
    {
      label: '编号修改',
      filed_value: 'DocumentCodeEdit',
      filed_text: 'DocumentCodeEdit_Name',
      component: 'picker',
      config: link,
      pickerColumnsConfig: {
        type: 'Apidata',
        apiName: 'FeeList',
        apiParam: { sidx: 'fid', sord: 'desc', DefaultFlag0: 1, page: 1, rows: 10 },
        // The text also ends up in OrgName through changeLink: choosing ID 15 with the name A puts
        // 'A---15' there.
        getApiAfterFun: (rows) => rows.map(({ ID, PatientName }) => ({ text: `${PatientName}---${ID}`, value: ID })),
      },
      changeLink: { OrgName: 'text' },
    },
    {
      label: '编号回收',
      filed_value: 'RecycleDocumentCode',
      filed_text: 'RecycleDocumentCode_Name',
      component: 'picker',
      config: link,
      pickerColumnsConfig: { type: 'Apidata', apiName: 'CaseFlowList', apiParam: { sidx: 'ID', sord: '' }, value_key_field: 'CaseFlow', submit_key_field: 'ID' },
    },
    {
      label: '图片',
      filed_value: 'img',
      filed_text: 'img',
      component: 'image',
      upsetting: { orgsize: true, orgfname: true, stand: true, stand_width: 300, imgfrom: 2, multiple: true, maximum: 5 },
    },
  ],
  downLoad({ form_data, setPicker }) {
    // Value and text are set as a pair, before setPicker is called for the same item.
    Object.assign(form_data, { DocumentCodeEdit: -1, DocumentCodeEdit_Name: '保密' })
    return setPicker(organisationForm.data.find(({ filed_value }) => filed_value === 'DocumentCodeEdit'))
  },
}
