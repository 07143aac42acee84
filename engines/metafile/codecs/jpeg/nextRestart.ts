/** The place behind the next restart marker, or null when another marker or the end comes first. */
export function nextRestart(bytes: Uint8Array, from: number): number | null {
  for (let at = from; at + 1 < bytes.length; at++) {
    if (bytes[at] !== 0xff) continue
    const marker = bytes[at + 1]!
    if (marker >= 0xd0 && marker <= 0xd7) return at + 2
    if (marker !== 0 && marker !== 0xff) return null
  }
  return null
}
