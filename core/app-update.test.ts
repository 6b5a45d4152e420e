import { expect, test, vi } from 'vitest'

vi.mock('./control-centre', () => ({}))
vi.mock('../platform/dialogs', () => ({}))
vi.mock('../platform/updates', () => ({}))
vi.mock('../platform/app', () => ({}))
const { isNewer } = await import('./app-update')

test.each([
  ['1.2.10', '1.2.9', true],
  ['1.2.10', '1.3.0', false],
  ['2.0.0', '1.10.0', true],
  ['1.3', '1.3.0', false],
  ['1.3.1', '1.3', true],
  ['', '0.1.0', false],
  ['1.2.0', '1.2.0', false],
])('%s against %s: newer is %s', (version, than, newer) => {
  expect(isNewer(version, than)).toBe(newer)
})
