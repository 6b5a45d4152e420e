import type { Page } from '@playwright/test'
import type { Demo } from '../../demo'
import { chatToken } from '../../demo/chat'
import { enterAs } from './sign-in'

/** Signs in with a chat server in settings.json, which enables its tab. */
export async function enterWithChat(phone: Page, demo: Demo, LoginName?: string): Promise<void> {
  await phone.route('**/settings.json', async (route) => {
    const reply = await route.fetch()
    await route.fulfill({ json: { ...await reply.json() as object, chat: { url: '/chat', token: chatToken } } })
  })
  await enterAs(phone, demo, LoginName)
}
