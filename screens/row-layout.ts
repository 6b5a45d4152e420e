import { displayFilters, type DisplayFilters } from '../config/display-filters'
import type { Row, RowContent, RowLine, RowText, Tone } from '../config/row-types'
import type { Piece, RowItem, RowSign, Step } from '../config/types'
import type { Session } from '../core/session'
import { isOn } from '../lib/values'

/** The differences in how the older and newer list pages lay out rows. */
export interface RowStyle {
  filters: DisplayFilters
  /** The side of the first small piece, as two of them share a line. A single one is on the other side. */
  smallPieces: 'left' | 'right'
  /** Pieces before the label or value are all shown, last one first. Otherwise only the last one is. */
  addsUp?: boolean
}

export const newRows: RowStyle = { filters: displayFilters(), smallPieces: 'left' }
export const oldRows: RowStyle = { filters: displayFilters({ ellipsis: 10, marksNames: true }), smallPieces: 'right', addsUp: true }
export const childRows: RowStyle = { filters: displayFilters(), smallPieces: 'right' }
export const oldChildRows: RowStyle = { ...childRows, addsUp: true }

/** Returns the function that lays out a step's rows: the step's own, or one that follows its `list_item`. */
export function rowLayout({ draw, list_item = { label: { type: 'field', value: 'name' } } }: Step, style: RowStyle, session: Session) {
  return (row: Row): RowContent => ({
    ...(draw ? draw(row, { show: style.filters, session }) : layOut(list_item, row, style)),
    ...(row.tone && { tone: row.tone as Tone }),
  })
}

function layOut(item: RowItem, row: Row, { filters, smallPieces, addsUp }: RowStyle): RowContent {
  const draw = (piece: Piece | undefined, small?: boolean): RowText[] => {
    if (!piece) return []
    const { type, value, Filter, prefix = '', Suffix = '' } = piece
    const shown = type === 'field' ? (Filter ? filters[Filter](row[value]) : String(row[value] ?? '')) : value
    const text = shown && prefix + shown + Suffix
    return text ? [{ text, ...(small && { small }) }] : []
  }

  const { label, label_value, small_value = [] } = item
  const startsLeft = (smallPieces === 'left') !== (small_value.length === 1)
  // Fixed words are less prominent, because every row repeats them.
  const main: RowLine = { left: draw(label), right: draw(label_value, label_value?.type === 'text') }
  const first = { ...main }
  const behind: RowLine = { left: [], right: [] }
  const below: RowText[][] = []
  for (const piece of small_value) {
    if (piece.link_field && !isOn(row[piece.link_field])) continue
    const drawn = draw(piece, true)
    const { side, isBehind } = joins[piece.randset ?? ''] ?? {}
    if (!side) below.push([...draw(piece.randleft, true), ...drawn, ...draw(piece.randright, true)])
    else if (isBehind) first[side] = [...main[side], ...(behind[side] = [...behind[side], ...drawn])]
    else first[side] = [...drawn, ...(addsUp ? first : main)[side]]
  }
  return { lines: [first, ...pairs(below, startsLeft)].filter(({ left, right }) => left.length + right.length) }
}

/** The positions of small pieces within the first line. */
const joins: Readonly<Record<string, { side: keyof RowLine; isBehind?: true }>> = {
  withlabel: { side: 'left' },
  withlabel_value: { side: 'right' },
  label_right: { side: 'left', isBehind: true },
  labelvalue_right: { side: 'right', isBehind: true },
}

/** Arranges small pieces in lines of two. */
function pairs(pieces: RowText[][], startsLeft: boolean): RowLine[] {
  const lines: RowLine[] = []
  for (let i = 0; i < pieces.length; i += 2) {
    const [one, other] = [pieces[i]!, pieces[i + 1] ?? []]
    lines.push(startsLeft ? { left: one, right: other } : { left: other, right: one })
  }
  return lines
}

/** Adds the field with the row's mark, which replaces `signParam` in the layout. */
export function signRows(rows: readonly Row[], sign: RowSign | undefined): Row[] {
  if (!sign) return [...rows]
  const { judgeParam, judgeValue, signParam, signValue, position } = sign
  return rows.map((row) => {
    const name = String(row[signParam] ?? '')
    // Empty values of records are missing. They count as 0.
    const isMarked = (row[judgeParam] ?? 0) === judgeValue
    const signed = position === 'left' ? signValue + name : name + signValue
    return { ...row, [`${signParam}_sign`]: isMarked ? signed : name }
  })
}
