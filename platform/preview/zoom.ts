/**
 * The widths that "+" and "-" step through: from the page's own to the picture's, in at least three steps.
 * A picture that isn't wider than the page has none.
 */
export function zoomWidths(page: number, picture: number): number[] {
  if (picture <= page) return []
  const levels = Math.max(3, Math.floor((picture - page) / page))
  return Array.from({ length: levels + 1 }, (_, level) => page + (level * (picture - page)) / levels)
}
