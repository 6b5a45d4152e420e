import { computed, shallowReactive, watch, type ShallowRef } from 'vue'
import { stop } from '../../platform/dialogs'

/** The rows that the user ticks. `isChosen` says which ones are ticked from the start. */
export function useTicks<Row extends { ID?: number }>(rows: ShallowRef<Row[]>, isChosen: (row: Row) => boolean = () => false) {
  const ticked = shallowReactive(new Set<unknown>())
  const known = new Set<unknown>()
  watch(rows, (arrived) => {
    for (const row of arrived) {
      if (!known.has(row.ID) && isChosen(row)) ticked.add(row.ID)
      known.add(row.ID)
    }
  }, { immediate: true })

  const isAll = computed(() => rows.value.length > 0 && rows.value.every(({ ID }) => ticked.has(ID)))
  return {
    isAll,
    isTicked: ({ ID }: Row) => ticked.has(ID),
    tick: ({ ID }: Row, on: boolean) => (on ? ticked.add(ID) : ticked.delete(ID)),
    tickAll(on: boolean) {
      for (const { ID } of rows.value) if (on) ticked.add(ID)
      else ticked.delete(ID)
    },
    clear: () => ticked.clear(),
    /** Those on the list, in the order in which they were ticked. */
    inTurn: (): Row[] => [...ticked].flatMap((id) => rows.value.find(({ ID }) => ID === id) ?? []),
    /** In the order of the list. Without any the user reads so, and it doesn't go on. */
    chosen(): Row[] {
      const chosen = rows.value.filter(({ ID }) => ticked.has(ID))
      return chosen.length ? chosen : stop('您还没有选择数据！')
    },
  }
}
