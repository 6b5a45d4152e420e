const shades = 8

/** The colours of figures, one after the other; paler ones follow when all have been used. */
export const shadeOf = (at: number): string =>
  `color-mix(in srgb, var(--tile-${1 + (at % shades)}) ${[100, 66, 38][Math.floor(at / shades) % 3]}%, var(--card))`
