const shades = 8

/** The colour of a figure by its position. Paler colours follow after the last one. */
export const shadeOf = (at: number): string =>
  `color-mix(in srgb, var(--tile-${1 + (at % shades)}) ${[100, 66, 38][Math.floor(at / shades) % 3]}%, var(--card))`
