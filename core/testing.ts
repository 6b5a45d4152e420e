import { afterAll, beforeAll, vi } from 'vitest'
import type { Session } from './session'

/** Stands in for the phone's storage, with what it keeps. */
export function stubStorage(): Map<string, string> {
  const kept = new Map<string, string>()
  vi.stubGlobal('localStorage', {
    getItem: (name: string) => kept.get(name) ?? null,
    setItem: (name: string, text: string) => kept.set(name, text),
    removeItem: (name: string) => kept.delete(name),
  })
  return kept
}

/** Runs the tests of a file or group on this day. */
export function onDay(day: string): void {
  beforeAll(() => void vi.setSystemTime(new Date(`${day}T09:00`)))
  afterAll(() => void vi.useRealTimers())
}

/** A nurse of organisation 7 without special rights. */
export function session(own: Partial<Session> = {}): Session {
  return {
    user: { UserID: 5, UserName: '李护士', OrgID: 7, OrgName: '总院', CurrentOrgID: 7, CurrentOrgName: '总院' },
    orgID: 7,
    rights: { nomaldefault: 1 },
    dictionary: [
      { type: 'registstatus', info: [{ id: 1, name: '正常' }, { id: 9, name: '停用' }] },
      { type: 'paytype', info: [{ id: 2, name: '微信' }, { id: 0, name: '现金' }] },
    ],
    ...own,
  }
}
