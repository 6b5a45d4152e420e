import { computed, shallowReactive, type Ref } from 'vue'
import { usePage } from '../../core/page'
import { identityOf } from '../../lib/values'
import { stop } from '../../platform/dialogs'

/** The selected rows of a list. `isChosen` determines the initial selection. */
export function useTicks<Row extends object>(rows: Readonly<Ref<Row[]>>, isChosen: (row: Row) => boolean = () => false) {
  /** The rows whose selection the user has changed, in order. */
  const marks = shallowReactive(new Map<unknown, boolean>())
  usePage().usedWhile(() => marks.size > 0)
  const isTicked = (row: Row) => marks.get(identityOf(row)) ?? isChosen(row)
  function tick(row: Row, on: boolean) {
    marks.delete(identityOf(row))
    if (on !== isChosen(row)) marks.set(identityOf(row), on)
  }

  return {
    isAll: computed(() => rows.value.length > 0 && rows.value.every(isTicked)),
    isTicked,
    tick,
    tickAll: (on: boolean) => rows.value.forEach((row) => tick(row, on)),
    clear: () => marks.clear(),
    /** The selected rows in the order of selection. */
    inOrderOfTaps: (): Row[] => [...marks].flatMap(([id, on]) => (on && rows.value.find((row) => identityOf(row) === id)) || []),
    /** The selected rows in the order of the list. Stops with a message if there are none. */
    chosen(): Row[] {
      const chosen = rows.value.filter(isTicked)
      return chosen.length ? chosen : stop('您还没有选择数据！')
    },
  }
}
