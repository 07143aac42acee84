let highCodes: ReadonlyMap<number, number> | null = null

/** The byte that Western Windows has for a character; -1 for none. */
export function windowsCode(codePoint: number): number {
  if (codePoint < 0x80 || (codePoint >= 0xa0 && codePoint <= 0xff)) return codePoint
  if (!highCodes) {
    const bytes = Uint8Array.from({ length: 32 }, (_, index) => 0x80 + index)
    const letters = new TextDecoder("windows-1252").decode(bytes)
    highCodes = new Map(Array.from(letters, (letter, i) => [letter.charCodeAt(0), 0x80 + i]))
  }
  return highCodes.get(codePoint) ?? -1
}
