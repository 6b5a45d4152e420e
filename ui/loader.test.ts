/*
 * Checks the order of overlapping loads. `useLoader` starts the first load itself, so each
 * explicit `load` or `retry` here is the second.
 */
import { expect, test, vi } from 'vitest'
import { useLoader } from './loader'

vi.mock('../core/fresh', () => ({ freshOnReturn: () => () => {} }))

test("a late reply to an earlier load doesn't replace the newest one", async () => {
  let asked = 0
  let shown = 0
  const loader = useLoader(async () => {
    const mine = ++asked
    // If both ran at once, the first would end last, after 50 ms, and leave `shown` at 1.
    await new Promise((resolve) => setTimeout(resolve, mine === 1 ? 50 : 1))
    shown = mine
  })
  await loader.load()
  await new Promise((resolve) => setTimeout(resolve, 60))
  expect(shown).toBe(2)
})

test("a reply to an earlier load doesn't end the loading of the next one", async () => {
  const answers: (() => void)[] = []
  const loader = useLoader(() => new Promise<void>((resolve) => answers.push(resolve)))
  const nextTask = () => new Promise((resolve) => setTimeout(resolve))
  // `read` starts in a promise callback, so `answers[0]` doesn't exist before this.
  await nextTask()
  void loader.retry()
  answers[0]!()
  await nextTask()
  expect(loader.state).toBe('loading')
  answers[1]!()
  await nextTask()
  expect(loader.state).toBe('ready')
})
