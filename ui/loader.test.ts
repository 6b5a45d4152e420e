import { expect, test } from 'vitest'
import { useLoader } from './loader'

test('the newest reading stays on show, however long the one before takes', async () => {
  let asked = 0
  let shown = 0
  const loader = useLoader(async () => {
    const mine = ++asked
    await new Promise((resolve) => setTimeout(resolve, mine === 1 ? 50 : 1))
    shown = mine
  })
  await loader.load()
  await new Promise((resolve) => setTimeout(resolve, 60))
  expect(shown).toBe(2)
})
