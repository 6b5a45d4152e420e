/*
 * Checks that text colours in the stylesheet reach a contrast of 4.5, the WCAG AA minimum for
 * normal text, on their backgrounds.
 */
import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

const theme = readFileSync('ui/theme.css', 'utf8')
/**
 * Follows `var()` references to the final value and doubles short hex, `#abc` to `#aabbcc`,
 * because `brightness` reads two digits per channel.
 */
const colour = (name: string): string => {
  const value = theme.match(new RegExp(`--${name}: ([^;]+);`))![1]!
  const other = value.match(/^var\(--(.+)\)$/)
  return other ? colour(other[1]!) : value.replace(/^#(.)(.)(.)$/, '#$1$1$2$2$3$3')
}

function brightness(hex: string): number {
  const [red, green, blue] = [1, 3, 5]
    .map((at) => parseInt(hex.slice(at, at + 2), 16) / 255)
    .map((part) => (part <= 0.03928 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4)) as [number, number, number]
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}

function contrast(one: string, other: string): number {
  // Sorted, so that the argument order doesn't matter: black and white give 1.05 / 0.05 = 21.
  const [dark, light] = [brightness(one), brightness(other)].sort((a, b) => a - b) as [number, number]
  return (light + 0.05) / (dark + 0.05)
}

const texts = ['ink', 'ink-2', 'ink-3', 'brand', 'brand-deep', 'danger', 'good', 'blue', 'orange', 'violet']
test.each(texts)('texts in %s have enough contrast', (text) => {
  for (const ground of ['card', 'ground', 'brand-soft']) expect(contrast(colour(text), colour(ground)), ground).toBeGreaterThanOrEqual(4.5)
})

test.each(['blue', 'red', 'orange', 'green', 'violet', 'grey'])('texts on a %s tile have enough contrast', (tone) => {
  // Both variables must be on the same line as the selector, since `.` stops at a line break.
  const [, text, tint] = theme.match(new RegExp(`\\.tone-${tone} \\{ --tone: var\\(--([^)]+)\\);.*--tint: (#\\w+)`))!
  expect(contrast(colour(text!), tint!)).toBeGreaterThanOrEqual(4.5)
})
