/*
 * Lays out the tiles of three menus as plain data: daily business, statistics and settings. Each
 * menu is a list of groups and each group a list of tiles; nothing here runs or checks a right. A
 * tile carries what its reader needs to decide whether to show it (Auth, byPerformance) and what
 * to open (url, plus screen where one page serves several tiles). An address or screen has to
 * match its definition elsewhere, so renaming a page or a step means changing its tile here too.
 */
import type { PageAddress } from '../core/page-types'
import type { Right } from '../records/rights'
import type { IconName } from '../ui/icons'

/** The topic of a tile, which determines its colour. */
export type Topic = 'money' | 'guests' | 'goods' | 'work' | 'setup'

/** A tile that opens a part of the app. */
export interface Tile {
  /**
   * The text on the tile, not a key. In the settings menu 员工管理 is the label of a group and also of
   * the first tile in it, so a search by label has to know which of the two it is looking for.
   */
  label: string
  /**
   * Chosen for each tile, not for its group or menu: 收费设置 stands among the settings but is about
   * money, so it gets the same colour as 收银中心.
   */
  about: Topic
  /**
   * Several tiles may share an icon. 'people' stands for 客户中心, 客人统计 and 角色统计, so an icon can't
   * identify a tile.
   */
  icon: IconName
  /**
   * Not unique by itself. 'app/commless/comm_List' opens 到店记录, 入库, 采购计划 and others, which differ
   * only in their screen, so it takes url and screen together to tell two tiles apart. Folder and
   * capitals count: 'app/common/comm_list' is another address than 'app/commless/comm_List'.
   */
  url: PageAddress
  /** The screen to show: 'module.Area.Step'. Some pages need none. */
  screen?: string
  /** The right that is required to see the tile. */
  Auth: Right
  /** The page shows the user's current organisation. */
  ofOrganisation?: true
  /** Only for organisations that reward assistants by performance. */
  byPerformance?: true
}

/**
 * A group has no right of its own. Whether the user may see anything in it follows from its tiles,
 * so a reader that filters tiles by right can be left with an empty group and a bare label.
 */
export interface TileGroup {
  label: string
  /**
   * The menus are readonly only at their outer level; this is an ordinary array in a constant that
   * every importer shares. Build a filtered copy for a user instead of removing tiles in place, or
   * they stay missing for later readers as well.
   */
  itemlist: Tile[]
  /** The most frequently used group, which is highlighted. */
  isMain?: true
}

/**
 * Rights are mixed within a group here, so users can see part of it. One right can also open
 * unrelated tiles: CustomerCenter covers 会员中心 and the setup tiles 范文设置, 合作单位 and 打印设置, while
 * CaseCenter covers three of the five tiles in the main group.
 */
export const businessMenu: readonly TileGroup[] = [
  {
    label: '常用',
    isMain: true,
    itemlist: [
      { label: '收银中心', about: 'money', icon: 'cashier', url: 'app/defaultlogics/PayFee_list', Auth: 'FeeCenter' },
      { label: '档案中心', about: 'guests', icon: 'folder', url: 'app/defaultlogics/CasePatientRecord_list', Auth: 'CaseCenter' },
      { label: '客户中心', about: 'guests', icon: 'people', url: 'app/defaultlogics/PatientCenter', Auth: 'CaseCenter' },
      { label: '预约中心', about: 'guests', icon: 'calendar', url: 'app/defaultlogics/predatep_list', Auth: 'PredatepCenter' },
      { label: '到店记录', about: 'guests', icon: 'visit', url: 'app/commless/comm_List', screen: 'defaultlogics.ServiceRecord.page_list', Auth: 'CaseCenter' },
    ],
  },
  {
    label: '其他',
    itemlist: [
      { label: '会员中心', about: 'money', icon: 'crown', url: 'app/otherlogics/Customer_list', Auth: 'CustomerCenter' },
      { label: '预付费充值', about: 'money', icon: 'recharge', url: 'app/commless/comm_List', screen: 'otherlogics.PrepaySale.page_list', Auth: 'PrepaySale' },
      { label: '优惠卡销售', about: 'money', icon: 'coupon', url: 'app/commless/comm_List', screen: 'otherlogics.PreferType.page_list', Auth: 'Prefer' },
      { label: '短信中心', about: 'work', icon: 'message', url: 'app/otherlogics/Message_List', Auth: 'MessageRecord' },
      { label: '消毒管理', about: 'work', icon: 'shield', url: 'app/otherlogics/SterlizeRecord_list', Auth: 'SterilizeManage' },
      { label: '日常记账', about: 'money', icon: 'ledger', url: 'app/otherlogics/KeepAccount_list', Auth: 'KeepAccounts' },
      { label: '入库', about: 'goods', icon: 'stockIn', url: 'app/commless/comm_List', screen: 'otherlogics.InStorage.page_list', Auth: 'InStorage' },
      { label: '出库', about: 'goods', icon: 'stockOut', url: 'app/otherlogics/OutStorage_list', Auth: 'OutStorage' },
      { label: '库存', about: 'goods', icon: 'stock', url: 'app/otherlogics/StorageManage', Auth: 'Stock' },
      { label: '采购计划', about: 'goods', icon: 'cart', url: 'app/commless/comm_List', screen: 'otherlogics.Purchase.page_list', Auth: 'Purchase' },
      { label: '排班中心', about: 'work', icon: 'roster', url: 'app/otherlogics/JobSchedu', Auth: 'JobSchedulingUnit' },
      { label: '歇业及休假', about: 'work', icon: 'cup', url: 'app/commless/comm_List', screen: 'otherlogics.StopWork.page_list', Auth: 'StopWork' },
      { label: '范文设置', about: 'setup', icon: 'phrases', url: 'app/common/comm_list', screen: 'settings.Thesauru.page_list', Auth: 'CustomerCenter' },
      { label: '合作单位', about: 'setup', icon: 'rings', url: 'app/setting/cooperation', Auth: 'CustomerCenter' },
      { label: '打印设置', about: 'setup', icon: 'printer', url: 'app/setting/PrintSetup', Auth: 'CustomerCenter' },
    ],
  },
]

/**
 * Each group depends on a single right, OperationalData or FinancialData, so it is available as a
 * whole or not at all, apart from 助手绩效, which also needs byPerformance. The operational tiles
 * share one page and differ by screen; the financial ones have pages of their own, except 入库统计,
 * which names a screen on a list page.
 */
export const statisticsMenu: readonly TileGroup[] = [
  {
    label: '运营数据',
    itemlist: [
      { label: '客人统计', about: 'guests', icon: 'people', url: 'app/statistics/comm_statistics', screen: 'statistics.PatientStatics.page_statistics', Auth: 'OperationalData' },
      { label: '到店统计', about: 'guests', icon: 'bars', url: 'app/statistics/comm_statistics', screen: 'statistics.ServiceRecordStatics.page_statistics', Auth: 'OperationalData' },
      { label: '会员统计', about: 'money', icon: 'pie', url: 'app/statistics/comm_statistics', screen: 'statistics.CustomerStatics.page_statistics', Auth: 'OperationalData' },
      { label: '预约统计', about: 'guests', icon: 'calendarBars', url: 'app/statistics/comm_statistics', screen: 'statistics.PredateStatics.page_statistics', Auth: 'OperationalData' },
    ],
  },
  {
    label: '财务数据',
    itemlist: [
      { label: '收费统计', about: 'money', icon: 'coin', url: 'app/statistics/OverallFeeStatics', Auth: 'FinancialData' },
      { label: '项目统计', about: 'money', icon: 'list', url: 'app/statistics/ItemFeeStatics', Auth: 'FinancialData' },
      { label: '业绩统计', about: 'money', icon: 'trophy', url: 'app/statistics/AchievementStatics2', Auth: 'FinancialData' },
      { label: '入库统计', about: 'goods', icon: 'stockIn', url: 'app/comm-list/comm-list', screen: 'statistics.StorageStatics.ProductType_Statics', Auth: 'FinancialData' },
      { label: '助手绩效', about: 'work', icon: 'medal', url: 'app/statistics/NursePerformanceStatics2', Auth: 'FinancialData', byPerformance: true },
      { label: '相关统计', about: 'money', icon: 'trend', url: 'app/statistics/RelatedFeeStatics', Auth: 'FinancialData' },
    ],
  },
]

/**
 * Again one right for each group: User, BusinessSetup and BaseSetup. A tile with a different right
 * would make its group partly visible. 绩效项目 carries byPerformance like 助手绩效 in the statistics
 * menu, so the two come and go together; keep the flag the same on both.
 */
export const settingsMenu: readonly TileGroup[] = [
  {
    label: '员工管理',
    itemlist: [
      { label: '员工管理', about: 'work', icon: 'badge', url: 'app/commless/comm_List', screen: 'settings.User_manage.page_list', Auth: 'User' },
      { label: '权限统计', about: 'work', icon: 'key', url: 'app/commless/comm_List', screen: 'settings.Auth_statistics.page_list', Auth: 'User' },
      { label: '角色统计', about: 'work', icon: 'people', url: 'app/commless/comm_List', screen: 'settings.Role_statistics.page_list', Auth: 'User' },
    ],
  },
  {
    label: '业务设置',
    itemlist: [
      { label: '数据控制', about: 'setup', icon: 'sliders', url: 'app/setting/DataControl', ofOrganisation: true, Auth: 'BusinessSetup' },
      { label: '短信设置', about: 'setup', icon: 'message', url: 'app/setting/MessageSetting', Auth: 'BusinessSetup' },
      { label: '档案号设置', about: 'setup', icon: 'number', url: 'app/setting/DocumentCode', Auth: 'BusinessSetup' },
      { label: '班次设置', about: 'setup', icon: 'clock', url: 'app/setting/usesetting', Auth: 'BusinessSetup' },
      { label: '单位设置', about: 'setup', icon: 'building', url: 'app/setting/orgSet', ofOrganisation: true, Auth: 'BusinessSetup' },
    ],
  },
  {
    label: '基本配置',
    itemlist: [
      { label: '收费设置', about: 'money', icon: 'tag', url: 'app/common/comm_list', screen: 'settings.Department.page_list', Auth: 'BaseSetup' },
      { label: '库存品设置', about: 'goods', icon: 'bottle', url: 'app/common/comm_list', screen: 'settings.Product.page_list', Auth: 'BaseSetup' },
      { label: '预付费设置', about: 'money', icon: 'wallet', url: 'app/common/comm_list', screen: 'settings.PrepayType.page_list', Auth: 'BaseSetup' },
      { label: '优惠卡设置', about: 'money', icon: 'coupon', url: 'app/comm-list/comm-list', screen: 'settings.Prefertype.Prefertype_SetList', Auth: 'BaseSetup' },
      { label: '提成和积分', about: 'money', icon: 'percent', url: 'app/setting/commissionpoint', Auth: 'BaseSetup' },
      { label: '绩效项目', about: 'work', icon: 'target', url: 'app/common/comm_list', screen: 'settings.Performance.page_list', Auth: 'BaseSetup', byPerformance: true },
      { label: '员工角色', about: 'work', icon: 'idCard', url: 'app/commless/comm_List', screen: 'settings.Roleset.page_list', Auth: 'BaseSetup' },
    ],
  },
]
