// Keeps the app's own files on the phone, so that pages open at once and the
// app starts without a network. What the clinic's server says is never kept.
// The build puts `files` in front: the names of the files it is made of.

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
  else if (name === settings) event.respondWith(newest(event.request, settings))
  else if (mode === 'navigate' && ['', 'index.html'].includes(name)) event.respondWith(newest(event.request, ''))
})

// These files bear their content's hash in their names: they never change.
async function kept(request) {
  return await caches.match(request) ?? fetch(request)
}

async function newest(request, name) {
  const { build, held } = await newestKept(name)
  if (!held) return fetch(request)
  try {
    const answer = await fetch(request, { cache: 'no-cache', signal: AbortSignal.timeout(4000) })
    // It has to be here whole by then: one that ends halfway is no page.
    const reply = new Response(await answer.blob(), answer)
    if (name === settings && reply.ok) await build.put(registration.scope + name, reply.clone())
    return reply.status < 500 ? reply : held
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
  const broken = replies.find(([, reply]) => !reply.ok || reply.redirected)
  if (broken) throw new Error(`${broken[0]}: ${broken[1].status}`)

  // The document comes last: where it lies, all that it needs lies too.
  const build = await caches.open(`build ${Date.now()}`)
  const put = ([name, reply]) => build.put(registration.scope + name, reply)
  await Promise.all(assets.map(put))
  for (const reply of start) await put(reply)
}

// A page that runs since before the newest build still opens pages of the one before.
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
