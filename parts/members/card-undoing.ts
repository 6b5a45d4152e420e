import { computed, shallowRef, type Ref } from 'vue'
import type { AnswerOf } from '../../core/catalogue/shapes'
import { usePage } from '../../core/page'
import { currentSession } from '../../core/session'
import { confirm, stop, toast } from '../../platform/dialogs'
import { cardUndoing } from '../../records/card-sale'
import type { Undoing } from '../../records/organisation'
import { useLoader } from '../../ui'
import { useSaves } from '../../ui/documents'
import { readUndoing } from '../undoing'

type Card = Pick<AnswerOf<'PreferInfo'>, 'CustomerID' | 'Flag' | 'LeftValue' | 'PreferValue' | 'Createtime'>

/** Takes back the sale of the discount card that the page shows. Then the user is at the list that he came from. */
export function useCardUndoing(card: Readonly<Ref<Card | undefined>>, loader: ReturnType<typeof useLoader>) {
  const { extras: { fliter }, request, openFor, close } = usePage<{ fliter: { ID: number } }>()
  const session = currentSession()

  /** Nothing can be undone before it is known for how long a sale may be deleted. */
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
      if (!(await confirm(question, title))) return
      const reply = await save('PreferDelete', fliter, () => !isThere, async () => {
        // Somebody may have used it since it was opened.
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
