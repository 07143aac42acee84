const CODE_SESSION_HOST = "code-session"

/** The session of a link such as `wendle://code-session/ID`, or null. */
export function codeSessionIdOf({ host, pathname, search, hash }: URL): string | null {
  if (host !== CODE_SESSION_HOST || search || hash) return null
  const [id, ...others] = pathname.split("/").filter(Boolean)
  if (!id || others.length > 0) return null
  try {
    return decodeURIComponent(id)
  } catch {
    return null
  }
}

/** The same for a link as somebody wrote it, in the scheme of the app's own links. */
export function codeSessionIdFromAppLink(href: string, scheme: string): string | null {
  const url = URL.parse(href)
  return url?.protocol === `${scheme}:` ? codeSessionIdOf(url) : null
}
