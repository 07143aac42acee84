/** A part of an address. Null without one, and where its escapes are broken. */
export function decodeUriPart(part: string | undefined): string | null {
  try {
    return part === undefined ? null : decodeURIComponent(part)
  } catch {
    return null
  }
}
