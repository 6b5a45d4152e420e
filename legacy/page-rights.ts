import { isOn } from '../lib/values'
import { DB } from './database'

/** A right as stored in the database. */
export interface KeptRight { apiAuth: string; authValue: number; isShow: boolean }

/** The effect of a missing right: hides the element or blocks taps on it. */
interface PageRight { page: string; dom: string; type: 'view' | 'tap'; authapi: string; isintemplate?: boolean }

export const authsetting: readonly PageRight[] = [
  { page: 'customer_search', dom: '#customerSearch_jIconfont2', type: 'view', authapi: 'customer_add' },
  { page: 'customer_search_subpage', dom: '.goCustomerInfo', type: 'tap', authapi: 'customer_info', isintemplate: true },
  { page: 'customer_info', dom: '.ModifyEdit', type: 'tap', authapi: 'customer_edit', isintemplate: true },
  { page: 'customer_info', dom: '#customerInfo_del', type: 'view', authapi: 'customer_delete' },
]

const rightsKey = 'USER_AUTH_STORE'

/** The stored lists and their keys. */
const keptLists: Readonly<Record<string, string>> = {
  ServiceType: 'SERVICE_LEV_1_AND_2_STORE',
  Service: 'SERVICE_LEV_3_STORE',
  ProductType: 'PRODUCT_LEV_1_STORE',
  Product: 'PRODUCT_LEV_2_STORE',
  ProductListWithPrice: 'PURPRODUCT_STORE',
}

export async function dbSave(name: string, reply: { data?: object }): Promise<void> {
  if (name === 'GetAuth') {
    const rights = Object.entries(reply.data ?? {}).map(([apiAuth, authValue]) => ({ apiAuth, authValue, isShow: authValue === 1 }))
    await DB.save(rightsKey, rights)
  } else if (keptLists[name]) await DB.save(keptLists[name], reply)
}

async function keptRights(): Promise<KeptRight[]> {
  const kept = await DB.get(rightsKey)
  return (kept.success && kept.data as KeptRight[]) || []
}

export const isHasAuth = async (code: string): Promise<boolean> =>
  isOn((await keptRights()).find(({ apiAuth }) => apiAuth === code)?.authValue)

/** The page's file name up to the first dot. */
export const pageName = (): string[] => [location.pathname.split('/').at(-1)!.split('.')[0]!]

/** Hides or disables the element for users without the right. An unknown right counts as missing. */
export function authreadydo({ domauth: { dom, type, isintemplate }, curAset }: { domauth: PageRight; curAset?: KeptRight }): void {
  if (curAset?.authValue === 1) return
  const places: ParentNode[] = isintemplate ? [...document.querySelectorAll('template')].map(({ content }) => content) : [document]
  const found = places.map((place) => [...place.querySelectorAll<HTMLElement>(dom)]).findLast(({ length }) => length) ?? []
  for (const element of found) {
    if (type === 'view') element.hidden = true
    else {
      // A clone has no event listeners.
      const plain = element.cloneNode(true) as HTMLElement
      plain.classList.remove('navigate-right')
      element.replaceWith(plain)
    }
  }
}

/** Applies the rights to the current page, or to all pages in the table if `type` is set. */
export async function AuthInit({ type, callback }: { type?: boolean; callback?: () => void } = {}): Promise<void> {
  const rights = await keptRights()
  for (const domauth of authsetting) {
    if (type || pageName().includes(domauth.page)) authreadydo({ domauth, curAset: rights.find(({ apiAuth }) => apiAuth === domauth.authapi) })
  }
  callback?.()
}
