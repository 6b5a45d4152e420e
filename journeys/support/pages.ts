import type { Plugin } from 'vite'

/** The additions of the journeys' build, by file. */
const more: readonly (readonly [file: RegExp, from: string, to: string])[] = [
  // Small pages for testing components.
  [/\/pages\.ts$/, "'./app/**/*.vue'", "'./app/**/*.vue', './journeys/pages/*.vue'"],
  // A shortcut for signing in.
  [/\/start\.ts$/, 'void start()', "if (location.hash) void import('./journeys/support/enter').then(({ enter }) => enter()).then(start)\nelse void start()"],
  // No animations, except for journeys about them: see `moving` in test.ts.
  [/\/start\.ts$/, "import './ui/theme.css'", "import './ui/theme.css'\nimport './journeys/support/still.css'"],
  [/\/platform\/page-window\.ts$/, 'slideTime = 300', "slideTime = matchMedia('(prefers-reduced-motion: reduce)').matches ? 0 : 300"],
]

export function journeyPages(): Plugin {
  return {
    name: 'journey-pages',
    enforce: 'pre',
    transform: {
      filter: { id: more.map(([file]) => file) },
      handler: (code, id) => more.filter(([file]) => file.test(id)).reduce((so_far, [, from, to]) => {
        if (!so_far.includes(from)) throw new Error(`${id} has no ${from} any more: see journeys/support/pages.ts`)
        return so_far.replace(from, to)
      }, code),
    },
  }
}
