import { computed, shallowRef, type Ref } from 'vue'
import { usePage } from '../../core/page'
import { currentSession } from '../../core/session'
import { confirmDeletion, stop, toast } from '../../platform/dialogs'
import type { AnswerOf } from '../../records/catalogue/shapes'
import { cardUndoing } from '../../records/card-sale'
import type { Undoing } from '../../records/organisation'
import { useLoader } from '../../ui'
import { useSaves } from '../../ui/documents'
import { readUndoing } from '../undoing'

type Card = Pick<AnswerOf<'PreferInfo'>, 'CustomerID' | 'Flag' | 'LeftValue' | 'PreferValue' | 'Createtime'>

/** Undoes the sale of a discount card, then returns to the list. */
export function useCardUndoing(card: Readonly<Ref<Card | undefined>>, loader: ReturnType<typeof useLoader>) {
  const { extras: { fliter }, request, openFor, close } = usePage<{ fliter: { ID: number } }>()
  const session = currentSession()

  /** The period for undoing sales. Until it is known, nothing can be undone. */
  const until = shallowRef<Undoing>()
  useLoader(async () => (until.value = await readUndoing(request)))
  const undoing = computed(() => (loader.state === 'ready' && card.value && until.value ? cardUndoing(card.value, session, until.value) : undefined))

  let isThere = true
  const { save } = useSaves(async () => {
    const { data } = await request('PreferList', { CustomerID: card.value!.CustomerID, OrgID: -1, page: -1, rows: -1 })
    isThere = (data.items ?? []).some(({ ID }) => ID === fliter.ID)
  })

  return {
    undoing,
    async remove(question: string, title?: string) {
      if (!(await confirmDeletion(question, title))) return
      const reply = await save('PreferDelete', fliter, () => !isThere, async () => {
        // The card may have been used since the page was opened.
        await loader.load()
        if (undoing.value !== 'delete') stop('该优惠卡不能删除！')
      })
      toast(reply?.msg ?? '删除成功!')
      close()
    },
    async giveBack() {
      if (await openFor({ url: 'app/otherlogics/prefer_returnCard', extras: { fliter } })) close()
    },
  }
}
