import { serveStatic } from '@hono/node-server/serve-static'
import type { Env, Hono } from 'hono'
import { compress } from 'hono/compress'

/** Serves the built app as a clinic's web server should: compressed, and not in frames of other sites. */
export function serveApp<E extends Env>(app: Hono<E>, appDir: string): void {
  app.use('*', compress())
  app.use('*', async (c, next) => {
    await next()
    c.header('Content-Security-Policy', "frame-ancestors 'none'")
    c.header('X-Content-Type-Options', 'nosniff')
    // Names of built files contain a hash. Everything else must be revalidated.
    const lasts = c.res.ok && c.req.path.startsWith('/assets/')
    c.header('Cache-Control', lasts ? 'public, max-age=31536000, immutable' : 'no-cache')
  })
  app.get('*', serveStatic({ root: appDir, precompressed: true }))
}
