import { expect, test, vi } from 'vitest'
import { openVault, vault } from './vault'

test('the app starts where the browser never opens its key store', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('indexedDB', { open: () => ({}) })
  vi.stubGlobal('localStorage', { 'vault:LoginData': 'kept.earlier', getItem: () => 'kept.earlier' })
  vi.stubGlobal('addEventListener', () => {})
  const opened = openVault()
  vi.advanceTimersByTime(5000)
  await opened
  vault.set('MEMBER_TOKEN', 'token')
  expect(vault.get('MEMBER_TOKEN')).toBe('token')
})
