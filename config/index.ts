/*
 * Picks the configuration table that a page works from, given the page's address and query. Three
 * sources are tried in order: the module that the address itself dictates, the module named in the
 * query if it is a known one, and the settings table. The answer pairs the table with a query
 * string rebuilt from the module found, so that pages opened from there can resolve to the same
 * table.
 */
import { defaultlogics } from './defaultlogics'
import { otherlogics } from './otherlogics'
import { pageName, type Folders, type ModuleName, type ModuleQuery, type PageAddress } from './pages'
import { settings } from './settings'
import { statistics } from './statistics'
import type { Table } from './types'

const tables: Record<ModuleName, Table> = { setting: settings, defaultlogics, otherlogics, statistics }

/**
 * The name comes from a query string, hence the own-key test: "constructor" is inherited by any
 * plain object and would pass an `in` check, yet it is no table.
 */
const isModule = (name: unknown): name is ModuleName => typeof name === 'string' && Object.hasOwn(tables, name)

/** Pages that read the table of their own module, whatever their address asks for. */
const ownTable: { readonly [Folder in 'defaultlogics' | 'otherlogics']: readonly Folders[Folder][] } = {
  defaultlogics: [
    'FeePayType', 'FeePay_Make', 'FeePay_Return', 'FeePay_over', 'FeePrefer_check', 'FeePrefer_info',
    'InformedConsentForm_mould', 'InformedConsentForm_mould_set', 'OutmadeDetail_info', 'OutmadeInfo_Set',
    'Outmade_image', 'PatientInfo', 'Patient_InformedConsentForm', 'Patient_caseInfo', 'PayFee_add', 'PayFee_edit',
    'PayFee_info', 'PayFee_list', 'Predatep_add2', 'RegisterRecord', 'RegisterRecord_reception', 'ServiceCase_mould',
    'ServiceCase_mould_fill', 'ServiceRecord_add', 'otherPay', 'regRecord_info',
  ],
  otherlogics: [
    'Customer_list', 'JobSchedu', 'MessageSub_model', 'Message_List', 'Message_model', 'OutStorageDetail_info',
    'OutStorage_Stock', 'OutStorage_info', 'OutStorage_statistics', 'PreferAndPrepayTo', 'PreferTypeInfo',
    'Purchaseinfo_buy', 'SterlizeRecord', 'Sterlize_add', 'Sterlize_edit', 'Sterlize_set', 'StorageManage',
    'Storage_invalid_waring', 'Storage_invalid_waring_info', 'messageAdd_content',
  ],
}

/**
 * Neither address lies in the otherlogics folder, so the folder test below would miss them; they
 * have to be matched in full first.
 */
const readOtherBusiness: readonly string[] = ['app/mainframe/home', 'app/print/OutStorage_Print'] satisfies PageAddress[]

function ownModule(address: string): ModuleName | undefined {
  if (readOtherBusiness.includes(address)) return 'otherlogics'
  // The second segment is the folder: "app/defaultlogics/PayFee_info" gives "defaultlogics".
  const folder = address.split('/')[1]
  if (folder === 'statistics') return 'statistics'
  if (folder !== 'defaultlogics' && folder !== 'otherlogics') return undefined
  const pages: readonly string[] = ownTable[folder]
  // Being in the folder is not enough. A page that is not listed yields undefined, which lets its
  // query decide.
  return pages.includes(pageName(address)) ? folder : undefined
}

export interface PageTable {
  /** The screens that the page can show. */
  allPagesetting: Table
  /** Belongs behind the addresses of the configured pages that the page opens. */
  urlParam: ModuleQuery
}

/** The one table that a page reads: its own module's, the one that its address names, or the settings. */
export function tableOf({ address, query }: { address: string; query: URLSearchParams }): PageTable {
  const asked = query.get('pagesettingPath')
  // The address outranks the query: a statistics page asked for with pagesettingPath=setting still
  // reads statistics. An unknown name counts as no name at all.
  const module = ownModule(address) ?? (isModule(asked) ? asked : undefined)
  return {
    allPagesetting: tables[module ?? 'setting'],
    urlParam: module ? `?pagesettingPath=${module}` : '',
  }
}
