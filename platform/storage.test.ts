/*
 * Runs `storage` against a `localStorage` that throws on each write, to reach its fallback in
 * memory.
 */
import { expect, test, vi } from 'vitest'
import { storage } from './storage'

test('a value that the phone has no space for stays in memory, and the old one is removed', () => {
  const kept = new Map([['GetAuth', 'old']])
  vi.stubGlobal('localStorage', {
    getItem: (name: string) => kept.get(name) ?? null,
    removeItem: (name: string) => kept.delete(name),
    setItem: () => {
      throw new DOMException('', 'QuotaExceededError')
    },
  })
  storage.set('GetAuth', 'new')
  // The value now comes from memory, and size 0 means that 'old' can't reappear after a restart.
  expect([storage.get('GetAuth'), kept.size]).toEqual(['new', 0])
  storage.remove('GetAuth')
  expect(storage.get('GetAuth')).toBeNull()
})
