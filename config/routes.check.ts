/*
 * Compares the parameters that configured routes give with those that their pages take, by means
 * of types. `InModule`, `InArea` and `InStep` go down from the modules to single routes, and
 * `Misfit` produces a text that describes the problem, or `never` if the route fits. `misfits` may
 * only be `never[]`, so a remaining text stops the type check. `wrong` and `found` test the
 * opposite case, that unsuitable routes are reported.
 */
import type { PageAddress } from '../core/page-types'
import type { ModuleName, Modules } from './screens'
import type { Area } from './types'

/** The names of a page's parameters. Pages without any have none. */
type NamesIn<Extras> = Extras extends Record<string, never> ? never : Extras extends unknown ? keyof Extras & string : never
/**
 * An optional name drops out because an empty object satisfies its `Pick`, and an index signature
 * because `string` extends its key. From `{ a: number; b?: string }` just `'a'` remains.
 */
type NeededIn<Extras> = { [Name in keyof Extras]-?: string extends Name ? never : object extends Pick<Extras, Name> ? never : Name }[keyof Extras] & string
/**
 * Distributes over a union of parameter types, so the result contains `true` as soon as one of
 * them has all that it needs. A page that needs nothing gives `[never]`, which always fits.
 */
type Suffices<Extras, Given> = Extras extends unknown ? [NeededIn<Extras>] extends [Given] ? true : never : never

/** The names that a page doesn't take, and those that it needs besides. */
type Misfits<Address, Given extends string, Page = Address extends PageAddress ? AppPages[Address]['extras'] : never> =
  | `${Address & string} takes no ${Exclude<Given, NamesIn<Page> | 'fliter'>}`
  | (true extends Suffices<Page, Given> ? never : `${Address & string} needs ${Exclude<NeededIn<Page>, Given>}`)

/** Addresses that are only known at run time can't be checked. */
type Misfit<Address, Given extends string> = PageAddress extends Address ? never : Address extends PageAddress ? Misfits<Address, Given> : never

/**
 * Parameters of type `never[]` let this match functions whatever arguments they take. A step
 * without the method gives `never`.
 */
type ReturnOf<Step, Name extends string> = Step extends { [Key in Name]: (...args: never[]) => infer Returned } ? Returned : never
/**
 * A returned text, such as the message from an `open` method, has no `url` and so gives `never`.
 */
type InRequest<Request> = Request extends { url: infer Address; extras: infer Extras } ? Misfit<Address, NamesIn<Extras>> : never
/**
 * A route's `screen` counts as a given name, and its `title_field` as `pagetitle`. `fliter` counts
 * in every case.
 */
type InRoute<Route> = Route extends { steptemplate: infer Address }
  ? Misfit<Address, 'fliter' | NamesIn<ReturnOf<Route, 'extras'>> | (Route extends { screen: string } ? 'screen' : never) | (Route extends { title_field: string } ? 'pagetitle' : never)>
  : never
/**
 * Joins the methods that return a request with the four properties that hold a route. Indexing by
 * `keyof Step` turns the mapped type into a union, in which the other properties disappear as
 * `never`.
 */
type InStep<Step> = InRequest<ReturnOf<Step, 'open'> | ReturnOf<Step, 'toAddFun'> | ReturnOf<ReturnOf<Step, 'createListComponent'>, 'open'>>
  | InRoute<{ [Name in keyof Step]: Name extends 'nextstep' | 'addstep' | 'setstep' | 'gotoview' ? Step[Name] : never }[keyof Step]>

/**
 * A template with `never` in it becomes `never` itself, so screens without a misfit vanish from
 * the union.
 */
type InArea<Steps> = { [Name in keyof Steps & string]: `${Name}: ${InStep<Steps[Name]>}` }[keyof Steps & string]
/**
 * Distributes over the modules and puts the area's name in front of the screen's.
 */
type InModule<Areas> = Areas extends unknown ? { [Name in keyof Areas & string]: `${Name}.${InArea<Areas[Name]>}` }[keyof Areas & string] : never

// Verified by the type check: an error here names the screens whose routes don't fit the pages that they open.
export const misfits: never[] = [] as InModule<Modules[ModuleName]>[]

/**
 * `satisfies` keeps the literal addresses and the screens' names, which an annotation with `Area`
 * would widen beyond what the checks can read.
 */
const wrong = {
  misspelt: { nextstep: { steptemplate: 'app/common/comm_info', screen: 'settings.Department.page_info', extras: () => ({ titelnav: '' }) } },
  forgotten: { nextstep: { steptemplate: 'app/setting/Thesauru', extras: ({ CaseFlow }) => ({ CaseFlow }) } },
  screenless: { addstep: { steptemplate: 'app/common/comm_add' } },
  opened: { open: ({ ID }) => ({ url: 'app/otherlogics/InStorage_info', extras: { filter: { ID } } }) },
} satisfies Area

/**
 * Each text has to belong to the union that `InArea` makes of `wrong`. If a check stops reporting
 * its case, that line no longer compiles.
 */
export const found: InArea<typeof wrong>[] = [
  'misspelt: app/common/comm_info takes no titelnav',
  'forgotten: app/setting/Thesauru needs FlowLevel',
  'screenless: app/common/comm_add needs screen',
  'opened: app/otherlogics/InStorage_info takes no filter',
]
