import { usePage } from '../../core/page'
import { createSaves } from '../../core/saves'

/**
 * The saves of the document that a page shows. The page closes when no answer came and the user gives up finding out
 * whether the save has counted.
 */
export function useSaves(read: () => Promise<unknown>) {
  const { request, rest, close } = usePage()
  return createSaves({ request, rest, leave: close }, read)
}
