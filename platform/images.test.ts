/*
 * Checks the arithmetic for reducing pictures and for zoom widths.
 */
import { expect, test } from 'vitest'
import { fitWidth } from './images'
import { zoomWidths } from './preview/zoom'

// 333 × 300 / 1000 is 99.9, floored to 99. 10 × 100 / 4000 is 0.25, raised to the minimum height
// of 1.
test.each<[picture: [number, number], limit: number, fitted: [number, number]]>([
  [[4000, 3000], 300, [300, 225]],
  [[1000, 333], 300, [300, 99]],
  [[300, 4000], 300, [300, 4000]],
  [[4000, 10], 100, [100, 1]],
])('a picture of %j with a limit of %i is reduced to %j', ([width, height], limit, [fitted, high]) => {
  expect(fitWidth({ width, height }, limit)).toEqual({ width: fitted, height: high })
})

test('a picture is enlarged in steps up to its own width', () => {
  expect(zoomWidths(375, 1500)).toEqual([375, 750, 1125, 1500])
  expect(zoomWidths(375, 4000)).toHaveLength(10)
  expect(zoomWidths(375, 375)).toEqual([])
})
