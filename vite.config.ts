import { appendFileSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import vue from '@vitejs/plugin-vue'
import { defineConfig, type Plugin } from 'vite'
import { generate } from './scripts/page-types.ts'

/** Updates the generated files while the app is served. */
function generatedFiles(): Plugin {
  return { name: 'generated-files', configureServer: ({ watcher }) => void watcher.on('all', generate) }
}

/** Imports the styles of each vant widget along with the widget. */
function widgetStyles(): Plugin {
  const functions: Record<string, string> = { closeNotify: 'notify', showNotify: 'notify', showToast: 'toast', closeToast: 'toast', showImagePreview: 'image-preview' }
  const folder = (name: string) => functions[name] ?? name.replace(/(?!^)([A-Z])/g, '-$1').toLowerCase()
  return {
    name: 'widget-styles',
    enforce: 'post',
    transform(code, id) {
      if (id.includes('node_modules')) return
      const styles = new Set<string>()
      for (const [, names] of code.matchAll(/import\s*\{([^}]*)\}\s*from\s*["']vant["']/g)) {
        for (const name of names!.split(',').map((one) => one.trim().split(/\s+as\s+/)[0]!).filter(Boolean)) {
          styles.add(`import 'vant/es/${folder(name)}/style/index'`)
        }
      }
      return styles.size ? { code: `${[...styles].join('\n')}\n${code}`, map: null } : undefined
    },
  }
}

/** Emits the icon font as a separate file, so that pages without icons don't load it. */
function iconFontAsFile(): Plugin {
  return {
    name: 'icon-font-as-file',
    apply: 'build',
    enforce: 'pre',
    transform(code, id) {
      if (!/vant\/es\/icon\/index\.css$/.test(id)) return
      return code.replace(/src:url\(data:font\/woff2;[^,]*base64,([^)]+)\)[^}]*/, (_all, data: string) => {
        const file = this.emitFile({ type: 'asset', name: 'icons.woff2', source: Buffer.from(data, 'base64') })
        return `src:url(__VITE_ASSET__${file}__) format("woff2")`
      })
    },
  }
}

/**
 * The content security policy of the built page. Any server is allowed for data, pictures and videos, because settings.json
 * names them at run time. The barcode decoder needs WebAssembly, widgets need inline styles.
 */
const contentPolicy = [
  "default-src 'self'",
  "script-src 'self' 'wasm-unsafe-eval'",
  "style-src 'self' 'unsafe-inline'",
  "img-src 'self' data: blob: https: http:",
  'connect-src *',
  "media-src 'self' data: blob: https: http:",
  "worker-src 'self' blob:",
  "object-src 'none'",
  "base-uri 'self'",
  "form-action 'none'",
].join('; ')

/** Adds the policy to the page, so that it applies on any web server. */
function pageWithPolicy(): Plugin {
  return {
    name: 'page-with-policy',
    apply: 'build',
    transformIndexHtml: () => [{ tag: 'meta', attrs: { 'http-equiv': 'Content-Security-Policy', content: contentPolicy }, injectTo: 'head-prepend' }],
  }
}

/** Gives the service worker the list of the build's files. */
function serviceWorker(): Plugin {
  return {
    name: 'service-worker',
    apply: 'build',
    generateBundle(_options, bundle) {
      const files = Object.keys(bundle).filter((name) => name.startsWith('assets/'))
      const source = readFileSync('platform/service-worker.js', 'utf8')
      this.emitFile({ type: 'asset', fileName: 'sw.js', source: `const files = ${JSON.stringify(files)}\n\n${source}` })
    },
  }
}

/** Adds the licences that the packages don't contain to the others. */
function missingLicenses(): Plugin {
  return {
    name: 'missing-licenses',
    apply: 'build',
    writeBundle: ({ dir }) => appendFileSync(join(dir!, 'licenses.md'), readFileSync('scripts/licenses.md')),
  }
}

/**
 * Bundles shared code into a few files: on a mobile connection an extra request costs more than some unused kilobytes.
 * Lower layers come first, because a file includes everything that its modules import.
 */
const sharedFiles = [
  { name: 'start', tags: ['$initial' as const] },
  // Everything from the start to the sign-in, and enterApp().
  { name: 'sign-in', test: /[\\/](app[\\/](login|system_set)\.vue|core[\\/]enter-app\.ts)/ },
  { name: 'kit', test: /[\\/](core|lib|ui)[\\/][^\\/]+$/ },
  { name: 'widgets', test: /[\\/]vant[\\/]/ },
  { name: 'screens', test: /[\\/](core|ui)[\\/]\w+[\\/]|[\\/](config|records|screens)[\\/]/ },
  { name: 'camera', test: /[\\/]platform[\\/]/ },
  // Pages that are used together, from the booking to the payment.
  { name: 'day', test: /[\\/]parts[\\/](appointments|case-templates|fees|guests|visits)[\\/]/ },
  { name: (id: string) => id.match(/[\\/]parts[\\/](\w[\w-]*)[\\/]/)?.[1], debugName: 'parts' },
].map((group, at, all) => ({ ...group, priority: all.length - at, minShareCount: at > 1 ? 2 : 1 }))

export default defineConfig({
  base: './',
  // The other version of the package would add a file of helpers.
  resolve: { alias: [{ find: /^dayjs$/, replacement: 'dayjs/esm' }] },
  plugins: [generatedFiles(), vue({ features: { optionsAPI: false } }), widgetStyles(), iconFontAsFile(), pageWithPolicy(), serviceWorker(), missingLicenses()],
  build: {
    target: 'es2022',
    assetsInlineLimit: 0,
    reportCompressedSize: false,
    license: { fileName: 'licenses.md' },
    rolldownOptions: { output: { codeSplitting: { groups: sharedFiles } }, checks: { bundlerTimings: false } },
  },
})
