/*
 * Builds two lookups from the table: by name, and by the character in parentheses that opens a
 * description.
 */
import type { Keysyms } from "./findKey.ts"

/** From the package's own table, which is large and loads only here. */
export async function loadKeysyms(): Promise<Keysyms> {
  const { keySyms } = (await import("x11")).default
  const byCharacter = new Map<string, number[]>()
  for (const { code, description } of Object.values(keySyms)) {
    const character = /^\((.)\)/u.exec(description ?? "")?.[1]
    if (character) byCharacter.set(character, [...(byCharacter.get(character) ?? []), code])
  }
  return {
    ofName: (name) => keySyms[`XK_${name}`]?.code,
    // The keysym computed from the code point comes first, so "a" gives 0x1000061 even without a
    // table entry.
    ofCharacter: (character) => [
      0x1000000 + (character.codePointAt(0) ?? 0),
      ...(byCharacter.get(character) ?? [])
    ]
  }
}
