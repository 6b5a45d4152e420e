// Stores the app's files on the phone, so that pages open quickly and the app starts without a network. Replies of the clinic's
// server are never stored. The build adds `files` at the top: the names of its files.

const settings = 'settings.json'

addEventListener('install', (event) => {
  event.waitUntil(keepBuild().then(() => skipWaiting()))
})

addEventListener('activate', (event) => {
  event.waitUntil(forgetOldBuilds().then(() => clients.claim()))
})

addEventListener('fetch', (event) => {
  const { method, mode, url } = event.request
  if (method !== 'GET' || !url.startsWith(registration.scope)) return
  const name = url.slice(registration.scope.length).replace(/[?#].*$/, '')
  if (name.startsWith('assets/')) event.respondWith(kept(event.request))
  else if (name === settings) event.respondWith(newestSettings(event.request))
  else if (mode === 'navigate' && ['', 'index.html'].includes(name)) event.respondWith(start(event.request))
})

/** Whether a reply is an HTML page. Some web servers return the start page in place of a missing file. */
const isPage = (reply) => /html/.test(reply.headers.get('Content-Type'))

// File names contain a hash, so the content never changes.
async function kept(request) {
  const reply = await caches.match(request) ?? await fetch(request)
  // The HTTP cache may contain the start page in place of the file.
  return isPage(reply) ? fetch(request, { cache: 'reload' }) : reply
}

/** The start page of the newest complete build on the phone. The build on the web server may be incomplete. */
async function start(request) {
  const { held } = await newestKept('')
  return held ?? fetch(request)
}

async function newestSettings(request) {
  const { build, held } = await newestKept(settings)
  if (!held) return fetch(request)
  try {
    const answer = await fetch(request, { cache: 'no-cache', signal: AbortSignal.timeout(4000) })
    // Includes the body in the time limit.
    const reply = new Response(await answer.blob(), answer)
    if (!reply.ok || isPage(reply)) return held
    await build.put(registration.scope + settings, reply.clone())
    return reply
  } catch {
    return held
  }
}

async function newestKept(name) {
  for (const key of (await keptBuilds()).reverse()) {
    const build = await caches.open(key)
    const held = await build.match(registration.scope + name)
    if (held) return { build, held }
  }
  return {}
}

async function keepBuild() {
  const assets = await Promise.all(files.map(async (name) => [name, await kept(registration.scope + name)]))
  const start = await Promise.all([settings, ''].map(async (name) => [name, await fetch(registration.scope + name, { cache: 'no-cache' })]))
  const replies = [...assets, ...start]
  const broken = replies.find(([name, reply]) => !reply.ok || reply.redirected || isPage(reply) !== !name)
  if (broken) throw new Error(`${broken[0]}: ${broken[1].status}`)
  const page = await start[1][1].clone().text()
  // A maintenance page names no files at all.
  if (!page.match(/assets\/[^"]+/g)?.every((name) => files.includes(name))) throw new Error('the start page belongs to another build')

  // The start page is stored last, so that a stored one always has all its files.
  const build = await caches.open(`build ${Date.now()}`)
  const put = ([name, reply]) => build.put(registration.scope + name, reply)
  await Promise.all(assets.map(put))
  for (const reply of start) await put(reply)
}

// Keeps the previous build for pages that have been open since then.
async function forgetOldBuilds() {
  await Promise.all((await keptBuilds()).slice(0, -2).map((build) => caches.delete(build)))
}

async function keptBuilds() {
  return (await caches.keys()).filter((name) => name.startsWith('build '))
}

self.addEventListener('notificationclick', (event) => {
  event.notification.close()
  event.waitUntil(self.clients.matchAll({ type: 'window' }).then(([app]) => {
    app?.postMessage('notice tapped')
    return app ? app.focus() : self.clients.openWindow('./')
  }))
})
