// Renders the phone icons from ui/icon.svg: npx tsx scripts/icons.ts
import { readFileSync } from 'node:fs'
import { chromium } from '@playwright/test'
import { findBrowser } from './browser.mjs'

const drawing = readFileSync('ui/icon.svg', 'utf8')
// Phones that crop icons need colour up to the edge.
const toTheEdge = drawing.replace(/ rx="\d+"/, '')

const icons = [
  { name: 'icon-192', size: 192, svg: drawing },
  { name: 'icon-512', size: 512, svg: drawing },
  { name: 'icon-180', size: 180, svg: toTheEdge },
  { name: 'maskable-192', size: 192, svg: toTheEdge },
  { name: 'maskable-512', size: 512, svg: toTheEdge },
]

const browser = await chromium.launch({ executablePath: findBrowser() })
for (const { name, size, svg } of icons) {
  const page = await browser.newPage({ viewport: { width: size, height: size } })
  await page.goto(`data:image/svg+xml,${encodeURIComponent(svg)}`)
  await page.screenshot({ path: `public/icons/${name}.png`, omitBackground: true })
}
await browser.close()
