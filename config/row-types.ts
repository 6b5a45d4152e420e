import type { PageAddress } from '../core/page-types'
import type { Session } from '../core/session'
import type { DisplayFilters } from './display-filters'

/** A row of a list as sent by the server, with fields that the app adds. */
export type Row = Record<string, string | number | boolean | null | undefined>

/** The meaning of a colour. ui/theme.css defines the shades. */
export type Tone = 'grey' | 'blue' | 'red' | 'green' | 'orange' | 'violet'

/** The content of a row. `ListRow` draws all of them. */
export interface RowContent {
  lines: RowLine[]
  /** The row's state, shown as a coloured edge. */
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
  /** Shortens the text with an ellipsis instead of wrapping it. */
  cut?: boolean
  /** A single character in a circle. */
  round?: boolean
}

/** Lays out a row. `show`: shortens long texts as the page does. */
export type DrawRow = (row: Row, page: { show: DisplayFilters; session: Session }) => RowContent

/** A page to open with its parameters. */
export interface OpenRequest {
  url: PageAddress
  extras: object
}
