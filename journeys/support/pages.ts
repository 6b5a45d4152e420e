import type { Plugin } from 'vite'

/** Adds the journeys' own pages to the build, small ones that try what the app's pages are made of, and their short way in. */
export function journeyPages(): Plugin {
  const appPages = "'./app/**/*.vue'"
  return {
    name: 'journey-pages',
    enforce: 'pre',
    transform: {
      filter: { id: /\/start\.ts$/ },
      handler: (code) => code
        .replace(appPages, `${appPages}, './journeys/pages/*.vue'`)
        .replace('void start()', "if (location.hash) void import('./journeys/support/enter').then(({ enter }) => enter()).then(start)\nelse void start()"),
    },
  }
}
