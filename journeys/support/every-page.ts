/*
 * Lists the pages of the app for tests that open them one by one. Each step in the configuration
 * becomes a screen, and `pageOf` finds its page from the routes or, failing that, from the
 * operations it uses. The remaining .vue files become `pages`, so a page that already shows a
 * screen isn't listed twice. The lists are built on import, with `app` relative to the working
 * directory, whereas `extras` waits for a clinic because it may add records to it.
 */
import { readdirSync } from 'node:fs'
import { defaultlogics } from '../../config/defaultlogics'
import { businessMenu, settingsMenu, statisticsMenu } from '../../config/menus'
import { otherlogics } from '../../config/otherlogics'
import { settings } from '../../config/settings'
import { statistics } from '../../config/statistics'
import type { ScreenName } from '../../config/screens'
import type { Route, Step, Table } from '../../config/types'
import type { PageAddress } from '../../core/page-types'
import type { OperationName } from '../../records/catalogue'
import { ofOrganisation } from '../../records/operations'
import { siblingOf } from '../../records/table'
import type { Clinic } from '../../demo/clinic'
import { belongings } from '../../demo/known'
import { tableOf } from '../../demo/tables'
import { extrasFor, first } from './openings'

/** A page and how a test opens it. */
export interface Opened { name: string; url: string; extras: (clinic: Clinic) => object }

const modules: Record<string, Table> = { settings, defaultlogics, otherlogics, statistics }
/**
 * The key joins the three levels, e.g. "settings.Prefertype.Prefertype_add", and has to equal the
 * screen names that routes use.
 */
const steps = new Map(Object.entries(modules).flatMap(([module, table]) => Object.entries(table).flatMap(([area, all]) =>
  Object.entries(all).map(([name, step]) => [`${module}.${area}.${name}` as ScreenName, step as Step] as const))))

/** The routes from tiles and other screens. */
const routes = [
  ...[...businessMenu, ...statisticsMenu, ...settingsMenu].flatMap(({ itemlist }) => itemlist).map(({ url, screen }): Route => ({ steptemplate: url, screen })),
  ...[...steps.values()].flatMap(({ addstep, nextstep, setstep, gotoview }) => [addstep, nextstep, setstep, gotoview, ...nextstep?.infoSpecial ?? []]),
]

/** Screens that are opened in code, if their kind doesn't determine the page. */
const inCode: Partial<Record<PageAddress, ScreenName>> = {
  'app/commless/commSelect_info': 'otherlogics.PrepaySale.Customer_Prereturn',
  'app/commless/comm_infoList': 'otherlogics.KeepAccount.KeepType_set',
  'app/commless/comm_tocheck': 'settings.Roleset.page_list',
  'app/setting/Prefertype_add': 'settings.Prefertype.Prefertype_add',
  'app/setting/Prefertype_info': 'settings.Prefertype.Prefertype_info',
}

/** The page that shows a screen. */
function pageOf(screen: string, step: Step): string | undefined {
  // The first match wins, and the menus come first in `routes`. A tile therefore decides the page
  // even if a step leads to the same screen with another template.
  const route = routes.find((one) => one?.screen === screen && one.steptemplate)
  if (route) return route.steptemplate
  if ('listFilterFun' in step) return 'app/comm-list/comm-list'
  // Statistics without a tile belong to pages of their own.
  if (screen.endsWith('.page_statistics')) return undefined
  const { listApiname, getinfoApiname, updateApiname } = step
  if (listApiname) return getinfoApiname ? 'app/common/comm_listwithinfo' : 'app/commless/comm_List'
  return getinfoApiname ? 'app/common/comm_info' : updateApiname && 'app/common/comm_add'
}

/** The parameters for a record that the screen can show. Adds one if there is none. */
function fliterOf({ listApiname, listfliter_field, getinfoApiname, updateApiname }: Step, clinic: Clinic): object {
  // Takes the first field that `belongings` has for the list operation and sets it to 1. For a
  // screen without a list, the name of the list operation is derived from that of the update.
  const [owner] = belongings[listApiname ?? siblingOf(updateApiname ?? '', 'List') as OperationName] ?? []
  const of = owner ? { [owner]: 1 } : {}
  const master = getinfoApiname && first(clinic, tableOf(getinfoApiname)!)
  const listed = listApiname && tableOf(listApiname)
  // Called only for its effect, so that the list isn't empty. If the screen also shows a master
  // record and names the linking field, the listed record has to belong to that master.
  if (listed) first(clinic, listed, master && listfliter_field ? { [listfliter_field]: master.ID } : of)
  const isOurs = [listApiname, getinfoApiname].some((operation) => ofOrganisation.includes(operation ?? ''))
  return { ...isOurs && { OrgID: 1 }, ...of, ...master && { ID: master.ID } }
}

const showing = (screen: ScreenName, url: string): Opened => ({
  name: screen,
  url,
  // The order matters: a `fliter` from `extrasFor` replaces the general one, and nothing replaces
  // `screen`. `fliterOf` still runs in that case and may add records.
  extras: (clinic) => ({ fliter: fliterOf(steps.get(screen)!, clinic), ...extrasFor(url, clinic), screen }),
})

export const screens: readonly Opened[] = [...steps].flatMap(([name, step]) => {
  const url = pageOf(name, step)
  return url ? [showing(name, url)] : []
})

/** All pages except those for screens. */
export const pages: readonly Opened[] = readdirSync('app', { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.vue'))
  .map((file) => `app/${file.slice(0, -4).replaceAll('\\', '/')}`)
  // Every journey starts with this page, and it closes all others.
  .filter((url) => url !== 'app/APPfirst' && !screens.some((screen) => screen.url === url))
  .sort()
  .map((url) => {
    // These pages need a `screen` parameter to show anything specific, so they are opened like a
    // screen and carry its name instead of their address.
    const screen = inCode[url as PageAddress]
    return screen ? showing(screen, url) : { name: url, url, extras: (clinic) => extrasFor(url, clinic) }
  })
