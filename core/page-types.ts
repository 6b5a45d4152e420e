import type { Animation } from '../platform/page-window'

/** Every page by its address, with what it takes and what it hands back: app/pages.d.ts. */
export type PageAddress = keyof AppPages

type ExtrasOf<Address> = Address extends keyof AppPages ? AppPages[Address]['extras'] : object
export type AnswerOf<Address extends PageAddress> = AppPages[Address]['answer']

type Union<Types> = (Types extends unknown ? (one: Types) => void : never) extends (all: infer All) => void ? All : never
/** The address comes from a table while the app runs: any page may be meant, and nothing can be said of its extras. */
type IsAnyOf<Address> = [Address] extends [Union<Address>] ? false : true

/** How a page is opened: with what it takes. */
export type Opening<Address extends PageAddress> = {
  url: Address
  /** Any page can find the window by it; the page's own name unless given. */
  id?: string
  animation?: Animation
} & (IsAnyOf<Address> extends true ? { extras?: object }
  : Record<string, never> extends ExtrasOf<Address> ? { extras?: ExtrasOf<Address> } : { extras: ExtrasOf<Address> })
