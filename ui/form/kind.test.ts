import { expect, test } from 'vitest'
import { session } from '../../core/testing'
import { addForm, type AddFormExtras } from '../../screens/form-page'
import { kindOf } from './kind'

test('a form waits for the guest it is for', () => {
  const step = { form_item: [{ label: '客人', field_value: 'PatientID', showtype: 'Patientselect' }] } as const
  const adding = (extras: Partial<AddFormExtras> = {}) => addForm({ ...extras, pagesetting: step } as AddFormExtras, session(), kindOf)
  const form = adding()
  expect(form.save(form.start())).toEqual({ fault: '您还没有选择客人', field: 'PatientID' })
  const chosen = adding({ PatientselectInfo: { PatientID: 9, PatientName: '赵选取' } })
  expect(chosen.save(chosen.start()).params).toEqual({ PatientID: 9 })
})
