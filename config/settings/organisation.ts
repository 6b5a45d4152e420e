/*
 * Defines four settings pages of the organisation: operating limits and automatic messages, file
 * numbers, printed texts, and the organisation's own details. Three of them read and write the
 * same record through `OrgInfo` and `OrgUpdate`, whereas the print settings have operations of
 * their own. Pickers keep a code in `field_value` and its display text in `field_text`, and two
 * pages use `alsoSent` to add that text to the request. The file number page also checks its
 * fields against each other: with 4 digits set, a current number of 9999 still fits, while 10000
 * has five digits and is refused.
 */
import { onePhoto } from '../common'
import type { Area } from '../types'

/**
 * The position in the array becomes the stored value, and it equals the number of days ahead:
 * `立即发送` at index 0 gives 0, `提前一天` gives 1 and `提前五天` gives 5. Reordering the texts or inserting
 * one in the middle would change the meaning of values already saved in
 * `DaysBeforePredateMessage`, so new choices belong at the end.
 */
const sendDays = ['立即发送', '提前一天', '提前两天', '提前三天', '提前四天', '提前五天'].map((text, value) => ({ value, text }))

/** The organisation's limits, discount rules and automatic messages. Every change is saved immediately. */
export const DataControl = {
  page_info: {
    title: '数据控制',
    info_edit: true,
    updateType: 'single',
    getinfoApiname: 'OrgInfo',
    updateApiname: 'OrgUpdate',
    DiscountNum: 'MinFeeDiscountValue',
    form_item: [
      {
        label: '数据可取消操作时效 (天数)',
        field_value: 'CancelPayDays',
        showtype: 'inputedit',
        modifyNumber: true,
        checktype: ['require', 'int', 'numberRange:0-30000'],
        errorMsg: '取消操作时效: 请输入0~30000之间的整数',
      },
      {
        label: '前台可查询收费时效 (天数)',
        field_value: 'StuffQueryFeeDays',
        showtype: 'inputedit',
        modifyNumber: true,
        checktype: ['require', 'int', 'numberRange:0-30000'],
        errorMsg: '查询收费时效: 请输入0~30000之间的整数',
      },
      {
        label: '收费打折',
        field_value: 'FeeDiscountFlag',
        field_text: 'FeeDiscountFlag_Name',
        showtype: 'datapicker',
        checktype: ['require'],
        dic_name: 'FeeDiscountFlag',
        errorMsg: '请选择收费打折方式',
      },
      {
        label: '折扣最小值 (%)',
        field_value: 'MinFeeDiscountValue',
        showtype: 'inputedit',
        modifyNumber: true,
        checktype: ['require', 'int', 'numberRange:0-100'],
        errorMsg: '折扣: 请输入0~100之间的整数，不可为空！',
        showlink: 'FeeDiscountFlag',
        showvalue: 0,
        linkShows: true,
      },
      {
        label: '产品销售出库方式',
        field_value: 'StocksOutputAutoFlag',
        field_text: 'StocksOutputAutoFlag_Name',
        showtype: 'datapicker',
        dic_name: 'StocksOutputAutoFlag',
      },
      {
        label: '会员和客人之间关联需发短信验证',
        field_value: 'SendValidMessageForCustomerBindPatient',
        showtype: 'kzswitch',
        isblock: true,
      },
      { label: '自动发送预约成功短信', field_value: 'SendMessageForPredate', showtype: 'kzswitch' },
      {
        label: '提前发送预约短信天数',
        field_value: 'DaysBeforePredateMessage',
        field_text: 'DaysBeforePredateMessage_Name',
        showtype: 'datapicker',
        dic_type: 'GetDictionary_Custom',
        choices: sendDays,
        showlink: 'SendMessageForPredate',
        showvalue: 1,
        linkShows: true,
      },
      { label: '自动发送收费结账短信', field_value: 'SendMessageForReceipt', showtype: 'kzswitch' },
      { label: '自动发送预付费使用短信', field_value: 'SendMessageForPay', showtype: 'kzswitch' },
      {
        label: '是否允许重复预约同一时间段同一技师',
        field_value: 'RepeatPredateFlag',
        showtype: 'kzswitch',
        isblock: true,
      },
    ],
  },
} satisfies Area

/** The format of guests' file numbers. */
export const DocumentCode = {
  page_info: {
    title: '档案号设置',
    info_edit: true,
    btn_update_text: '保存',
    getinfoApiname: 'OrgInfo',
    updateApiname: 'OrgUpdate',
    // Adds two values that the form's own fields don't send as such: the display text of the
    // chosen format, taken from the second argument, and the organisation's name from the stored
    // record. The name isn't on this form, although `OrgUpdate` is the operation that also saves
    // it on the page for the organisation's details. If there is no stored record, `OrgName` is
    // `undefined` and no error is thrown.
    alsoSent: (_params, { DocumentCodeType_Name }, stored) => ({ DocumentCodeType_Name, OrgName: stored?.OrgName }),
    form_item: [
      {
        label: '档案号格式',
        field_value: 'DocumentCodeType',
        field_text: 'DocumentCodeType_Name',
        showtype: 'datapicker',
        dic_name: 'DocumentCodeType',
      },
      {
        label: '客人累积编号类型数字位数',
        field_value: 'DocumentCodeNum',
        showtype: 'inputedit',
        checktype: ['require', 'int', 'numberRange:4-12'],
        errorMsg: '编号数字位数: 请输入4-12的整数，不可为空！',
        showlink: 'DocumentCodeType',
        showvalue: ['', 0, 1, 3],
      },
      {
        label: '客人累积编号类型当前数字',
        field_value: 'CurrentDocumentCode',
        showtype: 'inputedit',
        checktype: ['require', 'int'],
        errorMsg: '编号当前数字: 请输入最小为0，最大为对应位数9999xxx之间的整数！',
        showlink: 'DocumentCodeType',
        showvalue: ['', 0, 1, 3],
      },
      {
        label: '档案号前缀',
        field_value: 'ExDocumentCode',
        showtype: 'inputedit',
        checktype: ['StrMaxLength:20'],
        errorMsg: '档案号前缀: 请最长输入20个字符或者为空！',
        showlink: 'DocumentCodeType',
        showvalue: 3,
      },
    ],
    linkcheck: {
      Action: 'compare',
      nums: 2,
      type: 'digit',
      pareValue: ['CurrentDocumentCode', 'DocumentCodeNum'],
      checktype: '<=',
      msg: '编号当前数字: 不可以超过设定的位数！',
      // Only this format has a counter.
      dynamic: ['DocumentCodeNum'],
    },
  },
} satisfies Area

/** Texts printed on records and receipts. */
export const PrintSetup = {
  page_info: {
    title: '打印设置',
    info_edit: true,
    getinfoApiname: 'PrintSetupInfo',
    updateApiname: 'PrintSetupUpdate',
    tellsReply: true,
    // The receipt format is a picker, so its display text goes along with the code in
    // `ReceiptStyle`. Unlike the file number page, nothing is needed from the stored record, and
    // the third argument is left out.
    alsoSent: (_params, { ReceiptStyle_Name }) => ({ ReceiptStyle_Name }),
    form_item: [
      {
        label: '打印的单位名称',
        field_value: 'OrgnizeName',
        showtype: 'inputedit',
        checktype: ['require', 'StrMaxLength:100'],
        errorMsg: '单位名称: 请输入最多100个字符，不可为空!',
      },
      {
        label: '档案标题',
        field_value: 'RecordTitle',
        showtype: 'inputedit',
        checktype: ['require', 'StrMaxLength:100'],
        errorMsg: '档案标题: 请输入最多100个字符，不可为空!',
      },
      {
        label: '收据标题',
        field_value: 'ReceiptTitle',
        showtype: 'inputedit',
        checktype: ['require', 'StrMaxLength:100'],
        errorMsg: '收据标题: 请输入最多100个字符，不可为空!',
      },
      { label: '地址', field_value: 'PrintAddress', showtype: 'inputedit' },
      {
        label: '联系方式',
        field_value: 'PrintTelephone',
        showtype: 'inputedit',
        checktype: ['StrMaxLength:100'],
        errorMsg: '联系方式: 请最长输入100个字符或者为空',
      },
      {
        label: 'PC端收据打印格式',
        field_value: 'ReceiptStyle',
        field_text: 'ReceiptStyle_Name',
        showtype: 'datapicker',
        dic_name: 'PrintType',
      },
      { label: '收据上打印地址和联系方式', field_value: 'ReceiptAddressFlag', showtype: 'kzswitch' },
    ],
  },
} satisfies Area

/**
 * The organisation's contact details, its welcome text and one photo. The name is the one
 * mandatory field; contact, person in charge and that person's number have a length limit but may
 * stay empty. The `OrgName` edited here is the value that the file number page sends back
 * unchanged, so renaming the field must be done in both places.
 */
export const Orgset = {
  page_info: {
    title: '单位设置',
    info_edit: true,
    getinfoApiname: 'OrgInfo',
    updateApiname: 'OrgUpdate',
    imgType: '_m',
    form_item: [
      {
        label: '单位名称',
        field_value: 'OrgName',
        showtype: 'inputedit',
        checktype: ['require', 'StrMaxLength:100'],
        errorMsg: '单位名称: 请输入最多100个字符，不可为空！',
      },
      { label: '地址', field_value: 'Address', showtype: 'textedit' },
      {
        label: '联系方式',
        field_value: 'Telephone',
        showtype: 'inputedit',
        checktype: ['StrMaxLength:50'],
        errorMsg: '联系方式: 请输入最长50个字符或者为空',
      },
      {
        label: '负责人',
        field_value: 'Responsible_person',
        showtype: 'inputedit',
        checktype: ['StrMaxLength:20'],
        errorMsg: '负责人: 请输入最长20个字符或者为空',
      },
      {
        label: '负责人联系方式',
        field_value: 'Mobile',
        showtype: 'inputedit',
        checktype: ['StrMaxLength:50'],
        errorMsg: '负责人联系方式: 请最长输入50个字符或者为空',
      },
      { label: '首页寄语', field_value: 'Note', showtype: 'textedit' },
      // Belongs to the app's setup (`AppSetupUpdate`).
      { label: '个性化系统名称', field_value: 'PersonalizedSystemName', showtype: 'inputedit', isFormOnly: true },
      { label: '照片', field_value: 'EnterprisePicfile', showtype: 'Photo', group_no: 1, upsetting: onePhoto },
    ],
  },
} satisfies Area
