import type { Page } from '@playwright/test'

/** Serves a newer build of the app, with another entry script. */
export const installNewerBuild = (phone: Page): Promise<unknown> => phone.route('/', async (route) => {
  const reply = await route.fetch()
  if (route.request().isNavigationRequest()) return route.fulfill({ response: reply })
  await route.fulfill({ response: reply, body: (await reply.text()).replace(/src="[^"]+"/, 'src="./assets/newer.js"') })
})
