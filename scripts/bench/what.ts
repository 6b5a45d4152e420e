// What is measured: point it at the pages that people use most.
import type { Page } from '@playwright/test'
import type { Step } from '../../config/types'
import type { Demo } from '../../demo'
import { chooseClinic, enterAs } from '../../journeys/support/sign-in'
import type { OpenOptions } from '../../platform/windows'

export const pages: ({ what: string } & OpenOptions)[] = [
  { what: 'a list', url: 'app/common/comm_list', extras: { screen: 'settings.Thesauru.page_list' } },
  { what: 'a record', url: 'app/common/comm_info', extras: { screen: 'settings.DataControl.page_info', fliter: { ID: 1 } } },
  { what: 'the patient picker', url: 'app/common/comm_Patientselect' },
  { what: 'a single-field editor', url: 'app/common/modify_edit', extras: { ParamName: 'Note', LabelName: 'Note', type: 1 } },
]

const fields = Array.from({ length: 40 }, (_, at) => ({ label: `项目${at + 1}`, showtype: 'inputedit', field_value: `Field${at}` } as const))

export const form: OpenOptions = {
  url: 'app/common/comm_add',
  extras: { pagesetting: { title: '表单', info_edit: true, form_item: fields } satisfies Step },
}

export const rows: OpenOptions = { url: 'app/pages/rows' }

export const appointments: OpenOptions = { url: 'app/pages/appointments' }

export const milestones: { until: string; aim?: string; reach(phone: Page, demo: Demo): Promise<void> }[] = [
  { until: 'the sign-in page shows', aim: '< 120 kB', reach: chooseClinic },
  { until: 'the main frame shows', reach: enterAs },
]
