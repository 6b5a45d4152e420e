import type { PageAddress } from '../core/page-types'
import type { Session } from '../core/session'
import type { DisplayFilters } from './display-filters'

/** A row of a list, as the server sends it; the app adds members of its own. */
export type Row = Record<string, string | number | boolean | null | undefined>

/** What a colour tells: ui/theme.css has its shades. */
export type Tone = 'grey' | 'blue' | 'red' | 'green' | 'orange' | 'violet'

/** What a row shows. One widget draws the rows of every list from it. */
export interface RowContent {
  lines: RowLine[]
  /** The row's state: colours its edge. */
  tone?: Tone
}

export interface RowLine {
  left: RowText[]
  right: RowText[]
}

export interface RowText {
  text: string
  tone?: Tone
  small?: boolean
  /** Keeps to one line and ends in an ellipsis mark where it doesn't fit. */
  cut?: boolean
  /** One character in a circle. */
  round?: boolean
}

export type DrawRow = (row: Row, show: DisplayFilters, session: Session) => RowContent

/** A window to open. */
export interface OpenRequest {
  url: PageAddress
  extras: object
}
