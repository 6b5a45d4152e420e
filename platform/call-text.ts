export interface Call {
  name: string
  args: unknown[]
}

/**
 * Reads a call such as `downLoad()` or `showNote("a", 1)`: a name and JSON arguments.
 * Anything else is no call. Nothing is ever evaluated.
 */
export function parseCall(text: string): Call | undefined {
  const [, name, , list] = text.trim().match(/^([A-Za-z_$][\w$.]*)\s*(\(([\s\S]*)\))?;?$/) ?? []
  if (!name) return undefined
  try {
    return { name, args: JSON.parse(`[${list ?? ''}]`) }
  } catch {
    return undefined
  }
}
