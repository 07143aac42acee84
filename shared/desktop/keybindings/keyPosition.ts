/** Code of a key ("KeyQ") to the character that it types alone. Empty while no layout is known. */
export type SivoKeyboardLayout = ReadonlyMap<string, string>

/**
 * The code, in lower case, of the key that a shortcut stays on whatever it types there: so the top
 * row keeps its digits on a French keyboard. Other keys go by what they type and have no position.
 */
export function sivoKeyPosition(key: string, layout?: SivoKeyboardLayout): string | undefined {
  if (key === "`") return codeThatTypes(key, layout) ?? "backquote"
  if (key === "[" || key === "]") {
    if (layout?.size) return codeThatTypes(key, layout)
    return key === "[" ? "bracketleft" : "bracketright"
  }
  return /^\d$/.test(key) ? `digit${key}` : undefined
}

function codeThatTypes(character: string, layout: SivoKeyboardLayout = new Map()) {
  return [...layout].find(([, typed]) => typed === character)?.[0].toLowerCase()
}
