import { everybody } from '../common'
import { guestsSheet, openSheet } from '../rows/fees'
import { Patient_PayList_patient } from '../rows/patient'
import type { Area } from '../types'

/** Fee sheets in lists. */
export const PayFee = {
  PayList_patient: {
    title: '客人收费记录',
    defaultMsg: '该客人暂无收费记录',
    list_tap: true,
    authset: everybody('list_tap'),
    listApiname: 'FeeList',
    listfliter: { sidx: 'fid' },
    sendsAll: true,
    draw: Patient_PayList_patient,
    prepare: guestsSheet,
    open: openSheet,
    tellsSpending: true,
  },
} satisfies Area
