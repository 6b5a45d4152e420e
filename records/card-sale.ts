import dayjs from 'dayjs'
import { accMul, NumberDiv } from '../lib/money'
import type { card, cardType } from './cards'
import { mayBeUndone, type Undoing } from './organisation'
import { hasRight, type Viewer } from './rights'

type Card = typeof card & { Createtime: string }

/** "used" after the first use. "odd": more uses left than sold, so the card is read-only. */
type CardState = 'unused' | 'used' | 'returned' | 'odd'

export function cardState({ Flag, LeftValue: left, PreferValue: bought }: { Flag?: number; LeftValue?: number; PreferValue?: number }): CardState {
  if (Flag) return 'returned'
  if (left === undefined || bought === undefined) return 'odd'
  if (left <= 0 || left < bought) return 'used'
  return left === bought ? 'unused' : 'odd'
}

/** How a card's sale can be undone: unused cards sold recently are deleted, others with uses left are returned. */
export function cardUndoing(
  sold: Pick<Card, 'Flag' | 'LeftValue' | 'PreferValue' | 'Createtime'>,
  { rights }: Pick<Viewer, 'rights'>,
  undoing: Undoing,
): 'delete' | 'return' | undefined {
  if (!hasRight(rights, 'FeeCancel') && !hasRight(rights, 'FeeRetund')) return undefined
  const state = cardState(sold)
  if (state === 'unused') return mayBeUndone(sold.Createtime, undoing) ? 'delete' : 'return'
  return state === 'used' && sold.LeftValue > 0 ? 'return' : undefined
}

/** The months of validity by the codes of `PreferLength`. 0 is unlimited. */
const months: Readonly<Record<number, number>> = { 1: 6, 2: 12, 3: 24, 4: 36, 5: 60 }
export const ownExpiry = 9

/** The last valid day of a card sold today. `chosen` applies if the seller sets it. */
export function lastDayOfCard(code: number | undefined, today: string, chosen = ''): string {
  if (code === ownExpiry) return chosen
  const length = months[code ?? 0]
  return length ? dayjs(today).add(length, 'month').format('YYYY-MM-DD') : ''
}

/** The initial values of a card of this type. */
export const newCardOf = ({ ID, DepartmentID, ExpiredDateFlag, PreferTypeDetail = '', SaleMoney }: Partial<typeof cardType> & { ID: number }, today: string, chosen?: string) => ({
  DepartmentID,
  PreferTypeID: ID,
  PreferDetail: PreferTypeDetail,
  IsHaveExpire: ExpiredDateFlag,
  ExpiredDate: lastDayOfCard(ExpiredDateFlag, today, chosen),
  PayMoney: SaleMoney || '',
})

/** The refund for a card: the full price if it is unused, otherwise at most the value of the remaining uses. */
export function cardRefund({ SaleMoney = 0, PreferValue = 0, LeftValue = 0, Flag }: Pick<Card, 'SaleMoney' | 'PreferValue' | 'LeftValue' | 'Flag'>) {
  const isFixed = cardState({ Flag, LeftValue, PreferValue }) === 'unused'
  const share = NumberDiv(accMul(SaleMoney, LeftValue), PreferValue, 2, false)
  return { isFixed, most: isFixed ? String(SaleMoney) : Math.max(share, 0).toFixed(2) }
}

/** The reason why a card can't be returned. */
export function returnFault(sold: Parameters<typeof cardRefund>[0], money: string, reason: string): string | undefined {
  if (sold.LeftValue <= 0) return '本卡已经使用完，不能再退卡'
  const { isFixed, most } = cardRefund(sold)
  if (!isFixed && Number(money) > Number(most)) return `您最多只能退￥${most}!`
  return reason.trim() ? undefined : '退卡原因: 请输入退卡原因，不可为空！'
}

/** A node in the reply of `PreferInfo` for the ID 2: a category, or a card type whose ID has a digit in front. */
export interface CatalogueNode { id: number; text: string; parentId: number }

/** A category with its card types. */
export interface CardShelf { DepartmentID: number; name: string; types: { ID: number; name: string }[] }

export function cardShelves(nodes: readonly CatalogueNode[]): CardShelf[] {
  return nodes.filter(({ parentId }) => !parentId).map((category) => ({
    DepartmentID: category.id,
    name: category.text,
    types: nodes
      .filter(({ parentId }) => parentId && parentId === category.id)
      .map(({ id, text }) => ({ ID: Number(String(id).slice(1)), name: text })),
  }))
}
