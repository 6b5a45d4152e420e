import { createApp, type Component } from 'vue'
import { readSettings } from './core/settings'
import { listenToBackKey } from './platform/back-key'
import { stop, toast } from './platform/dialogs'
import { raiseKeyboard, stayAboveKeyboard } from './platform/keyboard'
import PhoneScreen from './platform/PhoneScreen.vue'
import { isHandled, unexpected } from './platform/handled'
import { checkForUpdate, keepAppOnPhone } from './platform/updates'
import { openVault } from './platform/vault'
import { open, usePages } from './platform/windows'
import LaunchPage from './app/APPfirst.vue'
import ErrorPage from './app/common/showerr.vue'
import WelcomePage from './app/startAPP.vue'
import { typedFirst } from './ui/first-field'
import OutdatedPage from './ui/OutdatedPage.vue'
import './ui/theme.css'

/** Pages in the start script: the first ones, and the error page, which must always be available. */
const atHand: Record<string, Component> = { 'app/APPfirst': LaunchPage, 'app/startAPP': WelcomePage, 'app/common/showerr': ErrorPage }

/** The pages before the main frame. */
const firstPages = import.meta.glob<Component>(['./app/*.vue', '!./app/APPfirst.vue', '!./app/startAPP.vue'], { import: 'default' })

// The list of all other pages is a file of its own, which loads with the first of them.
usePages(async (address, extras) => {
  if (atHand[address]) return atHand[address]
  if (typedFirst[address]?.(extras)) raiseKeyboard()
  const first = firstPages[`./${address}.vue`]
  const page = await (first?.() ?? import('./pages').then(({ loadPage }) => loadPage(address, extras)))
    .catch(async () => (await checkForUpdate() ? OutdatedPage : stop()))
  return page ?? ErrorPage
}, ErrorPage)

const app = createApp(PhoneScreen)
// Reports unexpected errors to the user.
app.config.errorHandler = (error) => {
  if (isHandled(error)) return
  toast(unexpected)
  throw error
}
addEventListener('unhandledrejection', (event) => {
  if (isHandled(event.reason)) event.preventDefault()
  else toast(unexpected)
})
// After a failed preload, Safari only loads the file again if it is fetched in between.
addEventListener('error', ({ target }) => {
  if (target instanceof HTMLLinkElement) fetch(target.href).catch(() => {})
}, true)

// A top-level await would split the start script into several files.
async function start() {
  // Without settings the launch page tries again.
  await Promise.all([readSettings().catch(() => {}), openVault()])
  app.mount('#app')
  listenToBackKey()
  stayAboveKeyboard()

  // For work on a single page: its address and parameters from the session storage.
  const first = sessionStorage.getItem('first-page')
  open({ animation: 'none', ...(first ? JSON.parse(first) : { url: 'app/APPfirst' }) })
  keepAppOnPhone()
}
void start()
