import { codeSessionIdFromAppLink } from "#shared/desktop/navigation/index.ts"

/** Each title is a call of the service. */
const MAX_SESSION_LINK_TITLES = 20

export interface SessionLink {
  /** As it is written. */
  readonly href: string
  readonly sessionId: string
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
