import { expect, test, vi } from 'vitest'
import { stubStorage } from '../core/testing'
import { pageFunctions } from './page-functions'

vi.mock('../platform/app', () => ({ restart: vi.fn() }))

test('the print texts are those of the current organisation', async () => {
  stubStorage().set('MEMBER', '{"OrgID":1,"CurrentOrgID":3}')
  const request = vi.fn(async () => ({ data: { HeaderText: '牙科' } }))
  const { kzAPPFun } = pageFunctions({ request, send: vi.fn(), openView: vi.fn() } as unknown as Parameters<typeof pageFunctions>[0])
  expect(await kzAPPFun.get_PrintSetupInfo()).toEqual({ HeaderText: '牙科' })
  expect(request).toHaveBeenCalledWith('PrintSetupInfo', { OrgID: 3 }, { quiet: 'refused' })
})
