import { usePage } from '../../core/page'
import { createSaves } from '../../core/saves'

/** The saves of the document that a page shows. Once the user gives up finding out what has counted, it goes. */
export function useSaves(read: () => Promise<unknown>) {
  const { request, rest, close } = usePage()
  return createSaves({ request, rest, leave: close }, read)
}
