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

/** Names a session in the address of the code home. */
export const CODE_SESSION_PARAM = "session"

/** Leads to a session by its id alone: the code home finds out which project it belongs to. */
export const codeSessionPath = (id: string): string =>
  `/code?${CODE_SESSION_PARAM}=${encodeURIComponent(id)}`
