import type { Animation } from '../platform/page-window'

/** The addresses of all pages. Their parameters and answers are in app/pages.d.ts. */
export type PageAddress = keyof AppPages

type ExtrasOf<Address> = Address extends keyof AppPages ? AppPages[Address]['extras'] : object
export type ResultOf<Address extends PageAddress> = AppPages[Address]['answer']

type Union<Types> = (Types extends unknown ? (one: Types) => void : never) extends (all: infer All) => void ? All : never
/** Whether the address comes from a table at run time. The type of its parameters is then unknown. */
type IsAnyOf<Address> = [Address] extends [Union<Address>] ? false : true

/** A page's address with its parameters. */
export type Opening<Address extends PageAddress> = {
  url: Address
  /** An id by which any page can find the window; by default the page's name. */
  id?: string
  animation?: Animation
} & (IsAnyOf<Address> extends true ? { extras?: object }
  : Record<string, never> extends ExtrasOf<Address> ? { extras?: ExtrasOf<Address> } : { extras: ExtrasOf<Address> })
