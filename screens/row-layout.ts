import { displayFilters, type DisplayFilters } from '../config/display-filters'
import type { Row, RowContent, RowLine, RowText, Tone } from '../config/row-types'
import type { Piece, RowItem, RowSign, Step } from '../config/types'
import type { Session } from '../core/session'

/** What the list pages, which grew apart, do differently with a row. */
export interface RowStyle {
  filters: DisplayFilters
  /** Small pieces share lines in twos: the side on which the first one stands. A single piece stands on the other side. */
  smallPieces: 'left' | 'right'
}

export const newRows: RowStyle = { filters: displayFilters(), smallPieces: 'left' }
export const oldRows: RowStyle = { filters: displayFilters({ ellipsis: 10 }), smallPieces: 'right' }
export const childRows: RowStyle = { filters: displayFilters(), smallPieces: 'right' }

/** How a step's rows are drawn: by its own function, or piece by piece. */
export function rowLayout({ draw, list_item = { label: { type: 'field', value: 'name' } } }: Step, style: RowStyle, session: Session) {
  return (row: Row): RowContent => ({
    ...(draw ? draw(row, style.filters, session) : layOut(list_item, row, style)),
    ...(row.tone && { tone: row.tone as Tone }),
  })
}

function layOut(item: RowItem, row: Row, { filters, smallPieces }: RowStyle): RowContent {
  const draw = (piece: Piece | undefined, small?: boolean): RowText[] => {
    if (!piece) return []
    const { type, value, Filter, prefix = '', Suffix = '' } = piece
    const shown = type === 'field' ? (Filter ? filters[Filter](row[value]) : String(row[value] ?? '')) : value
    const text = shown && prefix + shown + Suffix
    return text ? [{ text, ...(small && { small }) }] : []
  }

  const { label, label_value, small_value = [] } = item
  const startsLeft = (smallPieces === 'left') !== (small_value.length === 1)
  // A word that every row repeats steps back.
  const first: RowLine = { left: draw(label), right: draw(label_value, label_value?.type === 'text') }
  return { lines: [first, ...pairs(small_value.map((piece) => draw(piece, true)), startsLeft)].filter(({ left, right }) => left.length + right.length) }
}

/** Two small pieces share a line. */
function pairs(pieces: RowText[][], startsLeft: boolean): RowLine[] {
  const lines: RowLine[] = []
  for (let i = 0; i < pieces.length; i += 2) {
    const [one, other] = [pieces[i]!, pieces[i + 1] ?? []]
    lines.push(startsLeft ? { left: one, right: other } : { left: other, right: one })
  }
  return lines
}

/** Gives every row the field that its layout shows in place of `signParam`, with the mark where it applies. */
export function signRows(rows: readonly Row[], sign: RowSign | undefined): Row[] {
  if (!sign) return [...rows]
  const { judgeParam, judgeValue, signParam, signValue, position } = sign
  return rows.map((row) => {
    const name = String(row[signParam] ?? '')
    const isMarked = row[judgeParam] === judgeValue
    const signed = position === 'left' ? signValue + name : name + signValue
    return { ...row, [`${signParam}_sign`]: isMarked ? signed : name }
  })
}
