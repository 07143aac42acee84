import { codeSessionIdFromAppLink } from "#shared/desktop/navigation/index.ts"

/** Each title is a call of the service. */
const MAX_SESSION_LINK_TITLES = 20

export interface SessionLink {
  /** As it is written. */
  readonly href: string
  readonly sessionId: string
}

/** Begins what follows the scheme in the address of a session. */
export const SESSION_ADDRESS = "://code-session/"

/** The addresses in a text that may name a coding session. In an open text the last one may still grow. */
export function sessionLinksIn(text: string, isOpen: boolean): readonly string[] {
  // Nearly no text has any, and this is asked with each word that comes.
  if (!text.includes(SESSION_ADDRESS)) return []
  const address = /[a-z][a-z\d+.-]{0,31}:\/\/code-session\/[\w%-]+\/?(?=[^\w%/-])/gi
  return `${text}${isOpen ? "" : " "}`.match(address) ?? []
}

/** The links that name a coding session, each once; those of too many sessions keep their text. */
export function sessionLinksOf(links: readonly string[], scheme: string): readonly SessionLink[] {
  const sessions = new Set<string>()
  return Array.from(new Set(links)).flatMap((href) => {
    const sessionId = codeSessionIdFromAppLink(href, scheme)
    if (!sessionId) return []
    if (!sessions.has(sessionId) && sessions.size === MAX_SESSION_LINK_TITLES) return []
    sessions.add(sessionId)
    return [{ href, sessionId }]
  })
}
