/*
 * Calls the older page functions with mocked page methods, and checks both what they send and what
 * they make of the replies.
 */
import { expect, test, vi } from 'vitest'
import { stubStorage } from '../core/testing'
import { toast } from '../platform/dialogs'
import { pageFunctions } from './page-functions'

vi.mock('../platform/app', () => ({ restart: vi.fn() }))
vi.mock('../platform/dialogs', () => ({ toast: vi.fn() }))

test('the print texts are those of the current organisation', async () => {
  // The two ids differ, so that the expected `OrgID` of 3 proves that the current organisation is
  // used.
  stubStorage().set('MEMBER', '{"OrgID":1,"CurrentOrgID":3}')
  const request = vi.fn(async () => ({ data: { HeaderText: '牙科' } }))
  const { kzAPPFun } = pageFunctions({ request, send: vi.fn(), openView: vi.fn() } as unknown as Parameters<typeof pageFunctions>[0])
  expect(await kzAPPFun.get_PrintSetupInfo()).toEqual({ HeaderText: '牙科' })
  expect(request).toHaveBeenCalledWith('PrintSetupInfo', { OrgID: 3 }, { quiet: 'refused' })
})

test('getCommApi sends no default parameters, and returns null if the server refuses', async () => {
  // The replies are used in order: the first is accepted, the second refused.
  const send = vi.fn().mockResolvedValueOnce({ code: '001', data: {} }).mockResolvedValueOnce({ code: '002', msg: '系统维护中' })
  const { kzAPPFun } = pageFunctions({ send, request: vi.fn(), openView: vi.fn() } as unknown as Parameters<typeof pageFunctions>[0])
  expect(await kzAPPFun.getCommApi('PatientList', { ID: 3 })).toEqual({ code: '001', data: {} })
  // An exact comparison: a default parameter from the catalogue would make it fail.
  expect(send.mock.lastCall![0].data).toEqual({ ID: 3 })
  expect(await kzAPPFun.getCommApi('PatientList', { ID: 3 })).toBeNull()
  expect(toast).toHaveBeenCalledWith('系统维护中')
})
