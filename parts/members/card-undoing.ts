/*
 * Decides whether and how a card sale can be undone, and offers the two ways of doing it. The
 * decision combines the card, the session and the period read by readUndoing, and is recomputed
 * when the card or the period changes.
 */
import { computed, shallowRef, type Ref } from 'vue'
import { usePage } from '../../core/page'
import { currentSession } from '../../core/session'
import type { AnswerOf } from '../../records/catalogue/shapes'
import { cardUndoing } from '../../records/card-sale'
import type { Undoing } from '../../records/organisation'
import { useLoader } from '../../ui'
import { useSaves } from '../../ui/documents'
import { readUndoing } from '../undoing'

type Card = Pick<AnswerOf<'PreferInfo'>, 'Flag' | 'LeftValue' | 'PreferValue' | 'Createtime'>

/** Undoes the sale of a discount card, then returns to the list. */
export function useCardUndoing(card: Readonly<Ref<Card | undefined>>, loader: ReturnType<typeof useLoader>) {
  const { extras: { fliter }, request, openFor, close } = usePage<{ fliter: { ID: number } }>()
  const session = currentSession()

  /** The period for undoing sales. Until it is known, nothing can be undone. */
  const until = shallowRef<Undoing>()
  useLoader(async () => (until.value = await readUndoing(request)))
  // Stays undefined until the loader is ready and both the card and the period are there.
  const undoing = computed(() => (loader.state === 'ready' && card.value && until.value ? cardUndoing(card.value, session, until.value) : undefined))

  const { remove } = useSaves(loader.load)

  return {
    undoing,
    // The condition is a function, so it judges the state at the moment it is called, not at the
    // click. The page closes only if the deletion reports success.
    async remove(question: string, title?: string) {
      if (await remove('PreferDelete', fliter, () => undoing.value === 'delete' && card.value, { question, title })) close()
    },
    async giveBack() {
      if (await openFor({ url: 'app/otherlogics/prefer_returnCard', extras: { fliter } })) close()
    },
  }
}
