/*
 * Keeps the guest's ID as the field's value and the displayed details beside it in
 * `PatientselectInfo`.
 */
import type { FieldKind } from '../kind'
import PersonField from '../PersonField.vue'

export type { Keys } from '../PersonField.vue'

/** A guest and details of the guest's record. */
export default {
  component: PersonField,
  // An ID passed by itself takes precedence over the guest's; without either it is empty.
  start: ({ defaulttext: PatientName = '选取客人' }, { PatientselectInfo: guest = { PatientName }, PatientID = guest.PatientID ?? '' }) =>
    ({ PatientselectInfo: guest, PatientID }),
  stored: ({ showfield = [] }, record) =>
    ({ PatientselectInfo: Object.fromEntries(['PatientName', ...showfield].map((name) => [name, record[name]])) }),
  beside: ['PatientselectInfo'],
  missing: '您还没有选择客人',
} satisfies FieldKind
