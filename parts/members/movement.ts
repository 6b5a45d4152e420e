import { shallowRef } from 'vue'
import { usePage } from '../../core/page'
import { holds } from '../../lib/values'
import { toast } from '../../platform/dialogs'
import type { Params } from '../../records/catalogue'
import type { AnswerOf } from '../../records/catalogue/shapes'
import { isCancelled } from '../../records/cards'
import { cancellationOf, type Movement } from '../../records/prepaid'
import { stopOutdated, useSaves } from '../../ui/documents'

/** What the user sees of a movement when they cancel it. */
export type SeenMovement = Pick<Movement, 'CustomerID' | 'OriginalPrepayMoney' | 'FreeMoney'>

/** A movement of a member's balance. It can be cancelled once, even if several users have it open. */
export function useMovement(ID: number) {
  const { request } = usePage()
  const movement = shallowRef<AnswerOf<'PrepaySaleInfo'>>()
  const isGone = () => isCancelled(movement.value!)

  async function read() {
    movement.value = (await request('PrepaySaleInfo', { ID })).data
  }
  const { save } = useSaves(read)

  return {
    movement,
    read,
    async cancel({ CustomerID, OriginalPrepayMoney, FreeMoney }: SeenMovement, more: Params = {}) {
      const reply = await save('PrepaySaleNew', { ...cancellationOf({ ID, CustomerID }), ...more }, isGone, async () => {
        await read()
        if (!isGone() && holds(movement.value!, { OriginalPrepayMoney, FreeMoney })) return
        stopOutdated(isGone() ? '该记录已取消，不能重复取消！' : '金额刚刚有变化，请核对后重试')
      })
      toast(reply?.msg ?? '取消成功')
    },
  }
}
