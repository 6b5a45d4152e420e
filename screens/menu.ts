import type { Tile, TileGroup } from '../config/menus'
import { hasRight, type Rights } from '../records/rights'
import { follow } from './route'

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
        // Colours are given out before the next filter: the other tiles keep theirs whether or not its tiles show.
        .map((tile) => ({ ...tile, colour: 1 + (next++ % colours) }))
        .filter(({ byPerformance }) => paysByPerformance || !byPerformance),
    }))
    .filter(({ itemlist }) => itemlist.length)
}

/** How a tile's page is opened. */
export const tilePage = ({ url, screen, ofOrganisation }: Tile, currentOrgID: unknown) =>
  follow({ steptemplate: url, screen }, ofOrganisation && { fliter: { ID: currentOrgID } })!
