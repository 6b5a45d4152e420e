import type { Table } from '../types'

/** The statistics. */
export const statistics = {
} satisfies Table
