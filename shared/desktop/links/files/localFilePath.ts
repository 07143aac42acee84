/** The path of this machine's system for a file's address; null for files of other machines. */
export function localFilePath({ protocol, host, pathname }: URL): string | null {
  if (protocol !== "file:" || host) return null
  const path = decodeEscapes(pathname)
  return /^\/[a-z]:\//i.test(path) ? path.slice(1).replaceAll("/", "\\") : path
}

/** Reads percent escapes as UTF-8. What is none stays as it is. */
export function decodeEscapes(text: string): string {
  return text.replaceAll(/(?:%[0-9a-f]{2})+/gi, (escapes) => {
    try {
      return decodeURIComponent(escapes)
    } catch {
      return escapes
    }
  })
}
