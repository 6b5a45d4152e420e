import type { Tile, TileGroup } from '../config/menus'
import { hasRight, type Rights } from '../records/rights'
import { routePage } from './route'

/** The tiles that the user may see. Omits empty groups. */
export const shownMenu = (menu: readonly TileGroup[], rights: Rights, paysByPerformance = false): TileGroup[] =>
  menu
    .map((group) => ({ ...group, itemlist: group.itemlist.filter(({ Auth, byPerformance }) => hasRight(rights, Auth) && (paysByPerformance || !byPerformance)) }))
    .filter(({ itemlist }) => itemlist.length)

/** The page and parameters that a tile opens. */
export const tilePage = ({ url, screen, ofOrganisation }: Tile, currentOrgID: unknown) =>
  routePage({ steptemplate: url, screen }, ofOrganisation && { fliter: { ID: currentOrgID } })!
