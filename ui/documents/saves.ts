import { usePage } from '../../core/page'
import { createSaves } from '../../core/saves'

/** The saves of what a page, or a widget over it, shows: `read` tells by it whether one has counted. */
export const useSaves = (read: () => Promise<unknown>) => createSaves(usePage(), read)
