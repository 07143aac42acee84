const ATTRIBUTE =
  /\s*([a-z][\w.-]*|\d+(?:\.\d+)*)\s*=\s*(?:"((?:[^"]|"")*)"|((?:\\.|[^,;+"\\])*?))\s*(?:[,;+]|$)/iy

/**
 * The attributes of a name such as `CN="Oska, Inc.", O=Oska, C=CH`, their names in capitals. Empty for
 * a text of any other form. Several values of one attribute become one text, so that none of them
 * alone stands for it.
 */
export function parseDistinguishedName(name: string): ReadonlyMap<string, string> {
  const attributes = new Map<string, string>()
  ATTRIBUTE.lastIndex = 0
  while (ATTRIBUTE.lastIndex < name.length) {
    const found = ATTRIBUTE.exec(name)
    if (!found) return new Map()
    const key = found[1]!.toUpperCase()
    // Windows escapes nothing inside quotes but the quote: reading a backslash as an escape there
    // would let a value pass for further attributes.
    const value = found[2]?.replaceAll('""', '"') ?? unescape(found[3]!)
    const earlier = attributes.get(key)
    attributes.set(key, earlier === undefined ? value : `${earlier}\n${value}`)
  }
  return attributes
}

const unescape = (value: string): string =>
  value.replace(/((?:\\[\da-f]{2})+)|\\(.)/gi, (_all, bytes?: string, character = "") =>
    bytes ? Buffer.from(bytes.replaceAll("\\", ""), "hex").toString() : character
  )
