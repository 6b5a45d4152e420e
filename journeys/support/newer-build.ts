import type { Page } from '@playwright/test'

/** From now on the phone finds a newer build where the app comes from: one with another entry. */
export const installNewerBuild = (phone: Page): Promise<unknown> => phone.route('/', async (route) => {
  const reply = await route.fetch()
  if (route.request().isNavigationRequest()) return route.fulfill({ response: reply })
  await route.fulfill({ response: reply, body: (await reply.text()).replace(/src="[^"]+"/, 'src="./assets/newer.js"') })
})
