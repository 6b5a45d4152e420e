import { usePage } from '../../core/page'
import { createSaves } from '../../core/saves'

/** Saves for the record that a page or widget shows. `read` reloads it to find out whether a save without a reply succeeded. */
export const useSaves = (read: () => Promise<unknown>) => createSaves(usePage(), read)
