import { computed, shallowReactive, watch, type ShallowRef } from 'vue'
import { identityOf } from '../../core/values'
import { stop } from '../../platform/dialogs'

/** The rows that the user ticks. `isChosen` says which ones are ticked from the start. */
export function useTicks<Row extends object>(rows: ShallowRef<Row[]>, isChosen: (row: Row) => boolean = () => false) {
  const ticked = shallowReactive(new Set<unknown>())
  const isTicked = (row: Row) => ticked.has(identityOf(row))
  const tick = (row: Row, on: boolean) => (on ? ticked.add(identityOf(row)) : ticked.delete(identityOf(row)))

  const known = new Set<unknown>()
  watch(rows, (arrived) => {
    for (const row of arrived) {
      if (!known.has(identityOf(row)) && isChosen(row)) tick(row, true)
      known.add(identityOf(row))
    }
  }, { immediate: true })

  return {
    isAll: computed(() => rows.value.length > 0 && rows.value.every(isTicked)),
    isTicked,
    tick,
    tickAll: (on: boolean) => rows.value.forEach((row) => tick(row, on)),
    clear: () => ticked.clear(),
    /** Those on the list, in the order in which they were ticked. */
    inTurn: (): Row[] => [...ticked].flatMap((id) => rows.value.find((row) => identityOf(row) === id) ?? []),
    /** In the order of the list. Without any the user reads so, and it doesn't go on. */
    chosen(): Row[] {
      const chosen = rows.value.filter(isTicked)
      return chosen.length ? chosen : stop('您还没有选择数据！')
    },
  }
}
