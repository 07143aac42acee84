// Separators, what systems refuse or read as something else, and marks that turn the letters around.
const unsafe = /[\\/:*?"<>|\p{Cc}\u202A-\u202E\u2066-\u2069]/u
const MAX_LENGTH = 200

/** Whether a file can be saved under a name that an app has chosen. */
export const isSafeFileName = (name: string): boolean =>
  name.length <= MAX_LENGTH && !unsafe.test(name) && /^[^\s.](.*[^\s.])?$/su.test(name)

/** The last part of an address, or null where that is no name for a file. */
export function readFileName(uri: string): string | null {
  const [path = ""] = uri.split(/[?#]/)
  const [last = ""] = path.split("/").slice(-1)
  try {
    const name = decodeURIComponent(last)
    return isSafeFileName(name) ? name : null
  } catch {
    return null
  }
}
