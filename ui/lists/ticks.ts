import { computed, shallowReactive, type Ref } from 'vue'
import { identityOf } from '../../core/values'
import { stop } from '../../platform/dialogs'

/** The rows that the user ticks. `isChosen` says which ones are ticked from the start. */
export function useTicks<Row extends object>(rows: Readonly<Ref<Row[]>>, isChosen: (row: Row) => boolean = () => false) {
  /** What the user has ticked and unticked, in turn. */
  const marks = shallowReactive(new Map<unknown, boolean>())
  const isTicked = (row: Row) => marks.get(identityOf(row)) ?? isChosen(row)
  function tick(row: Row, on: boolean) {
    marks.delete(identityOf(row))
    marks.set(identityOf(row), on)
  }

  return {
    isAll: computed(() => rows.value.length > 0 && rows.value.every(isTicked)),
    isTicked,
    tick,
    tickAll: (on: boolean) => rows.value.forEach((row) => tick(row, on)),
    clear: () => marks.clear(),
    /** Those on the list, in the order in which the user ticked them. */
    inTurn: (): Row[] => [...marks].flatMap(([id, on]) => (on && rows.value.find((row) => identityOf(row) === id)) || []),
    /** In the order of the list. Without any the user reads so, and it doesn't go on. */
    chosen(): Row[] {
      const chosen = rows.value.filter(isTicked)
      return chosen.length ? chosen : stop('您还没有选择数据！')
    },
  }
}
