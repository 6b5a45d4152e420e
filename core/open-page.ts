import type { PageWindow } from '../platform/page-window'
import { openFor as openWindowFor } from '../platform/windows'
import type { ResultOf, Opening, PageAddress } from './page-types'

/** Opens a page and waits for its answer. Undefined if the user leaves it. */
export const openFor = openWindowFor as <Address extends PageAddress>(
  page: Opening<Address>, opener?: PageWindow, hears?: (answer: ResultOf<Address>) => void,
) => Promise<ResultOf<Address> | undefined>
