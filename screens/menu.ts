import type { Tile, TileGroup } from '../config/menus'
import { hasRight, type Rights } from '../records/rights'
import { follow } from './route'

/** The tiles that the user may see. Groups without any are left out. */
export const shownMenu = (menu: readonly TileGroup[], rights: Rights, paysByPerformance = false): TileGroup[] =>
  menu
    .map((group) => ({ ...group, itemlist: group.itemlist.filter(({ Auth, byPerformance }) => hasRight(rights, Auth) && (paysByPerformance || !byPerformance)) }))
    .filter(({ itemlist }) => itemlist.length)

/** How a tile's page is opened. */
export const tilePage = ({ url, screen, ofOrganisation }: Tile, currentOrgID: unknown) =>
  follow({ steptemplate: url, screen }, ofOrganisation && { fliter: { ID: currentOrgID } })!
