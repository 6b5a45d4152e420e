import { hasRight, type Right, type Rights } from '../records/rights'
import type { IconName } from '../ui/icons'
import type { ModuleName, PageAddress } from './pages'

/** One way into a module of the app. */
export interface Tile {
  label: string
  icon: IconName
  /** The area of the configuration that the opened page shows. */
  tempName: string
  /** The window it opens in; named after its page unless given. */
  id?: string
  url: PageAddress
  pagesettingPath?: ModuleName
  /** Whoever holds it sees the tile. */
  Auth: Right
  stepname?: string
  /** "curOrgID" stands for the organisation that the user works in. */
  fliter?: Record<string, string>
  /** Only for organisations that pay their assistants by performance. */
  byPerformance?: true
}

export interface TileGroup<Entry = Tile> {
  label: string
  itemlist: Entry[]
}

export const businessMenu: readonly TileGroup[] = [
  {
    label: '常用',
    itemlist: [
      { label: '收银中心', icon: 'cashier', tempName: 'PayFee', id: 'comm_list', url: 'app/defaultlogics/PayFee_list', Auth: 'FeeCenter' },
      { label: '档案中心', icon: 'folder', tempName: 'CasePatientRecord', id: 'CasePatientRecord', url: 'app/defaultlogics/CasePatientRecord_list', pagesettingPath: 'defaultlogics', Auth: 'CaseCenter' },
      { label: '客户中心', icon: 'people', tempName: 'CasePatient', id: 'CasePatient', url: 'app/defaultlogics/PatientCenter', pagesettingPath: 'defaultlogics', Auth: 'CaseCenter' },
      { label: '预约中心', icon: 'calendar', tempName: 'Predate', id: 'Predate', url: 'app/defaultlogics/predatep_list', pagesettingPath: 'defaultlogics', Auth: 'PredatepCenter' },
      { label: '到店记录', icon: 'visit', tempName: 'ServiceRecord', id: 'ServiceRecord', url: 'app/commless/comm_List', pagesettingPath: 'defaultlogics', Auth: 'CaseCenter' },
    ],
  },
  {
    label: '其他',
    itemlist: [
      { label: '会员中心', icon: 'crown', tempName: 'Customer', id: 'Customer_list', url: 'app/otherlogics/Customer_list', pagesettingPath: 'otherlogics', Auth: 'CustomerCenter' },
      { label: '预付费充值', icon: 'recharge', tempName: 'PrepaySale', id: 'comm_list', url: 'app/commless/comm_List', pagesettingPath: 'otherlogics', Auth: 'PrepaySale' },
      { label: '优惠卡销售', icon: 'coupon', tempName: 'PreferType', id: 'comm_list', url: 'app/commless/comm_List', pagesettingPath: 'otherlogics', Auth: 'Prefer' },
      { label: '短信中心', icon: 'message', tempName: 'Message', id: 'Message', url: 'app/otherlogics/Message_List', pagesettingPath: 'otherlogics', Auth: 'MessageRecord' },
      { label: '消毒管理', icon: 'shield', tempName: 'SterlizeRecord', id: 'SterlizeRecord', url: 'app/otherlogics/SterlizeRecord_list', pagesettingPath: 'otherlogics', Auth: 'SterilizeManage' },
      { label: '日常记账', icon: 'ledger', tempName: 'KeepAccount', id: 'KeepAccount', url: 'app/otherlogics/KeepAccount_list', pagesettingPath: 'otherlogics', Auth: 'KeepAccounts' },
      { label: '入库', icon: 'stockIn', tempName: 'InStorage', id: 'comm_list', url: 'app/commless/comm_List', pagesettingPath: 'otherlogics', Auth: 'InStorage' },
      { label: '出库', icon: 'stockOut', tempName: 'OutStorage', id: 'OutStorage_List', url: 'app/otherlogics/OutStorage_list', pagesettingPath: 'otherlogics', Auth: 'OutStorage' },
      { label: '库存', icon: 'stock', tempName: 'StorageManage', id: 'StorageManage', url: 'app/otherlogics/StorageManage', Auth: 'Stock' },
      { label: '采购计划', icon: 'cart', tempName: 'Purchase', id: 'Purchase_list', url: 'app/commless/comm_List', pagesettingPath: 'otherlogics', Auth: 'Purchase' },
      { label: '排班中心', icon: 'roster', tempName: 'JobSchedu', id: 'JobSchedu', url: 'app/otherlogics/JobSchedu', pagesettingPath: 'otherlogics', Auth: 'JobSchedulingUnit' },
      { label: '歇业及休假', icon: 'cup', tempName: 'StopWork', id: 'comm_list', url: 'app/commless/comm_List', pagesettingPath: 'otherlogics', Auth: 'StopWork' },
      { label: '范文设置', icon: 'phrases', tempName: 'Thesauru', id: 'comm_list', url: 'app/common/comm_list', Auth: 'CustomerCenter' },
      { label: '合作单位', icon: 'rings', tempName: 'cooperation', id: 'cooperation', url: 'app/setting/cooperation', Auth: 'CustomerCenter' },
      { label: '打印设置', icon: 'printer', tempName: 'PrintSetup', id: 'PrintSetup', url: 'app/setting/PrintSetup', Auth: 'CustomerCenter' },
    ],
  },
]

/** The pages of this menu are told a step even where they need none. */
const statistics = (entry: Omit<Tile, 'id' | 'pagesettingPath'>): Tile =>
  ({ stepname: '', ...entry, id: entry.tempName, pagesettingPath: 'statistics' })

export const statisticsMenu: readonly TileGroup[] = [
  {
    label: '运营数据',
    itemlist: [
      statistics({ label: '客人统计', icon: 'people', tempName: 'PatientStatics', url: 'app/statistics/comm_statistics', Auth: 'OperationalData' }),
      statistics({ label: '到店统计', icon: 'bars', tempName: 'ServiceRecordStatics', url: 'app/statistics/comm_statistics', Auth: 'OperationalData' }),
      statistics({ label: '会员统计', icon: 'pie', tempName: 'CustomerStatics', url: 'app/statistics/comm_statistics', Auth: 'OperationalData' }),
      statistics({ label: '预约统计', icon: 'calendarBars', tempName: 'PredateStatics', url: 'app/statistics/comm_statistics', Auth: 'OperationalData' }),
    ],
  },
  {
    label: '财务数据',
    itemlist: [
      statistics({ label: '收费统计', icon: 'coin', tempName: 'OverallFeeStatics', url: 'app/statistics/OverallFeeStatics', Auth: 'FinancialData' }),
      statistics({ label: '项目统计', icon: 'list', tempName: 'ItemFeeStatics', url: 'app/statistics/ItemFeeStatics', Auth: 'FinancialData' }),
      statistics({ label: '业绩统计', icon: 'trophy', tempName: 'AchievementStatics', url: 'app/statistics/AchievementStatics2', Auth: 'FinancialData' }),
      statistics({ label: '入库统计', icon: 'stockIn', tempName: 'StorageStatics', url: 'app/comm-list/comm-list', stepname: 'ProductType_Statics', Auth: 'FinancialData' }),
      statistics({ label: '助手绩效', icon: 'medal', tempName: 'NursePerformanceStatics', url: 'app/statistics/NursePerformanceStatics2', Auth: 'FinancialData', byPerformance: true }),
      statistics({ label: '相关统计', icon: 'trend', tempName: 'RelatedFeeStatics', url: 'app/statistics/RelatedFeeStatics', Auth: 'FinancialData' }),
    ],
  },
]

const ofThisOrganisation = { fliter: { ID: 'curOrgID' }, stepname: 'page_info' }

export const settingsMenu: readonly TileGroup[] = [
  {
    label: '员工管理',
    itemlist: [
      { label: '员工管理', icon: 'badge', tempName: 'User_manage', id: 'User_manage', url: 'app/commless/comm_List', Auth: 'User' },
      { label: '权限统计', icon: 'key', tempName: 'Auth_statistics', id: 'Auth_statistics', url: 'app/commless/comm_List', Auth: 'User' },
      { label: '角色统计', icon: 'people', tempName: 'Role_statistics', id: 'Role_statistics', url: 'app/commless/comm_List', Auth: 'User' },
    ],
  },
  {
    label: '业务设置',
    itemlist: [
      { label: '数据控制', icon: 'sliders', tempName: 'DataControl', id: 'DataControl', url: 'app/setting/DataControl', ...ofThisOrganisation, Auth: 'BusinessSetup' },
      { label: '短信设置', icon: 'message', tempName: 'MessageSetting', id: 'MessageSetting', url: 'app/setting/MessageSetting', Auth: 'BusinessSetup' },
      { label: '档案号设置', icon: 'number', tempName: 'DocumentCode', id: 'DocumentCode', url: 'app/setting/DocumentCode', Auth: 'BusinessSetup' },
      { label: '班次设置', icon: 'clock', tempName: 'Useset', id: 'usesetting', url: 'app/setting/usesetting', Auth: 'BusinessSetup' },
      { label: '单位设置', icon: 'building', tempName: 'Orgset', id: 'Orgset', url: 'app/setting/orgSet', ...ofThisOrganisation, Auth: 'BusinessSetup' },
    ],
  },
  {
    label: '基本配置',
    itemlist: [
      { label: '收费设置', icon: 'tag', tempName: 'Department', id: 'comm_list', url: 'app/common/comm_list', Auth: 'BaseSetup' },
      { label: '库存品设置', icon: 'bottle', tempName: 'Product', id: 'comm_list', url: 'app/common/comm_list', Auth: 'BaseSetup' },
      { label: '预付费设置', icon: 'wallet', tempName: 'PrepayType', id: 'comm_list', url: 'app/common/comm_list', Auth: 'BaseSetup' },
      { label: '优惠卡设置', icon: 'coupon', tempName: 'Prefertype', url: 'app/comm-list/comm-list', stepname: 'Prefertype_SetList', Auth: 'BaseSetup' },
      { label: '提成和积分', icon: 'percent', tempName: 'SettingCP', id: 'commissionpoint', url: 'app/setting/commissionpoint', Auth: 'BaseSetup' },
      { label: '绩效项目', icon: 'target', tempName: 'Performance', id: 'comm_list', url: 'app/common/comm_list', Auth: 'BaseSetup', byPerformance: true },
      { label: '员工角色', icon: 'idCard', tempName: 'Roleset', id: 'Roleset', url: 'app/commless/comm_List', Auth: 'BaseSetup' },
    ],
  },
]

export type ShownTile = Tile & {
  /** Which of the eight tile colours, counted from 1. */
  colour: number
}

const colours = 8

/** The tiles that the user may see, each with its colour. Groups without any are left out. */
export function shownMenu(menu: readonly TileGroup[], rights: Rights, paysByPerformance = false): TileGroup<ShownTile>[] {
  let next = 0
  return menu
    .map(({ label, itemlist }) => ({
      label,
      itemlist: itemlist
        .filter(({ Auth }) => hasRight(rights, Auth))
        // Before the next filter: whether assistants earn points changes no other tile's colour.
        .map((tile) => ({ ...tile, colour: 1 + (next++ % colours) }))
        .filter(({ byPerformance }) => paysByPerformance || !byPerformance),
    }))
    .filter(({ itemlist }) => itemlist.length)
}

/** How a tile's page is opened. */
export function tilePage({ url, pagesettingPath, id, tempName, stepname, fliter }: Tile, currentOrgID: unknown) {
  const own = fliter && Object.fromEntries(
    Object.entries(fliter).map(([field, value]) => [field, value === 'curOrgID' ? currentOrgID : value]),
  )
  return {
    url: pagesettingPath ? `${url}?pagesettingPath=${pagesettingPath}` : url,
    id,
    extras: { pagesetName: tempName, ...(own && { fliter: own }), ...(stepname !== undefined && { stepname }) },
  }
}
