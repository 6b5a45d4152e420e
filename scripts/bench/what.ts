// The pages to measure. To add a page with many rows: a line in `pages`, and a page with sample rows in bench/pages.
import type { Page } from '@playwright/test'
import type { Step } from '../../config/types'
import type { OpenOptions } from '../../platform/windows'
import type { Demo } from '../../demo'
import { chooseClinic, enterByHand } from '../../journeys/support/sign-in'

interface Measured extends OpenOptions {
  what: string
  /** The maximum time in milliseconds on a processor four times slower than this one. */
  aim?: number
  /** The element to fling, vertically or horizontally. Each frame must be ready before the next. */
  flung?: string
  /** The text to type into the first field. */
  typed?: string
}

const fields = Array.from({ length: 40 }, (_, at) => ({ label: `项目${at + 1}`, showtype: 'inputedit', field_value: `Field${at}` } as const))

export const pages: Measured[] = [
  { what: 'a list', aim: 50, url: 'app/common/comm_list', extras: { screen: 'settings.Thesauru.page_list' } },
  { what: 'a record', aim: 50, url: 'app/common/comm_info', extras: { screen: 'settings.DataControl.page_info', fliter: { ID: 1 } } },
  { what: 'the patient picker', aim: 50, url: 'app/common/comm_Patientselect' },
  { what: 'a single-field editor', aim: 50, url: 'app/common/modify_edit', extras: { ParamName: 'Note', type: 1 } },
  { what: 'a list of 2,000 rows', url: 'app/pages/rows', flung: '.page-content' },
  { what: 'an archive of 1,000 pictures', url: 'app/pages/pictures', flung: '.page-content' },
  { what: 'a conversation of 5,000 messages', url: 'app/pages/messages', flung: '.messages' },
  { what: 'a day of 300 appointments', aim: 150, url: 'app/pages/appointments', flung: '.day-grid' },
  { what: '31 days of 20 technicians', aim: 100, url: 'app/pages/figures', flung: '.figures' },
  {
    what: 'a form of 40 fields',
    url: 'app/common/comm_add',
    extras: { pagesetting: { title: '表单', info_edit: true, updateApiname: 'PatientNew', form_item: fields } satisfies Step },
    typed: 'what a nurse types on her way',
  },
]

/** Opens the first page on a phone without stored data. */
export async function reachStart(phone: Page): Promise<void> {
  const shows = phone.waitForEvent('console', (message) => message.text() === 'shown')
  // The page reports by itself, because polling would add work.
  await phone.addInitScript(() => new MutationObserver((_changes, observer) => {
    if (!document.body?.textContent.includes('正式使用')) return
    observer.disconnect()
    requestAnimationFrame(() => setTimeout(() => {
      performance.mark('shown')
      console.log('shown')
    }))
  }).observe(document, { childList: true, subtree: true }))
  await phone.goto('/')
  await shows
}

export const milestones: { until: string; aim?: string; reach(phone: Page, demo: Demo): Promise<void> }[] = [
  { until: 'the sign-in page shows', aim: '< 95 kB', reach: chooseClinic },
  { until: 'the main frame shows', reach: enterByHand },
]
