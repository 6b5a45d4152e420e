// What is measured. Point it at the pages that people use most.
import type { Page } from '@playwright/test'
import type { OpenOptions } from '../../platform/windows'

export const pages: OpenOptions[] = [
  { url: 'app/common/showerr' },
  { url: 'app/pages/form' },
  { url: 'app/pages/rows' },
]

export const milestones: { name: string; aim?: string; reach(phone: Page): Promise<unknown> }[] = [
  {
    name: 'the first page shows',
    aim: '< 120 kB',
    reach: async (phone) => {
      await phone.goto('/')
      await phone.locator('.window.shown').waitFor()
    },
  },
]
