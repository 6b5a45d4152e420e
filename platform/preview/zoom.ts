/**
 * The widths for zooming by "+" and "-", from the page's width to the picture's in at least three steps. Empty if the
 * picture isn't wider than the page.
 */
export function zoomWidths(page: number, picture: number): number[] {
  if (picture <= page) return []
  const levels = Math.max(3, Math.floor((picture - page) / page))
  return Array.from({ length: levels + 1 }, (_, level) => page + (level * (picture - page)) / levels)
}
