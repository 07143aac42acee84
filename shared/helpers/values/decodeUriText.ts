/** A piece of an address as people write it, or as it stands when its escapes are broken. */
export function decodeUriText(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
