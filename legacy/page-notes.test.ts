/*
 * Checks the placement of notes and the height of the status bar.
 */
import { expect, test } from 'vitest'
import { statusBarHeight } from './bars'
import { notePlace } from './page-notes'

// In a window of 1000 by 900 the limits are 250 and 750 across, 225 and 675 down. At 500, 100 the
// note is centred, with 900 - 100 - 40 = 760 left for its text.
test.each([
  [100, 100, { top: '110px', left: '130px' }, 680],
  [100, 800, { bottom: '90px', left: '130px' }, 690],
  [500, 100, { top: '110px', left: '250px' }, 760],
  [500, 800, { bottom: '110px', left: '250px' }, 690],
  [900, 450, { top: '225px', right: '110px' }, 565],
  [900, 800, { bottom: '90px', right: '100px' }, 690],
])('the note on an element at %s, %s is beside it', (left, top, style, maxHeight) => {
  expect(notePlace({ left, top, width: 1000, height: 900 })).toEqual({ style: { width: '50%', ...style }, maxHeight })
})

// Without "Immersed" in the user agent, 21 is expected.
test.each([['Mozilla/5.0 (Linux) App (Immersed/24.5)', 24.5], ['Mozilla/5.0 (Linux)', 21]])('the status bar of %s has a height of %s', (userAgent, height) => {
  expect(statusBarHeight(userAgent)).toBe(height)
})
