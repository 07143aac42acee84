import { codeSessionIdOf, codeSessionPath } from "#shared/desktop/navigation/index.ts"

/**
 * The page that a link names, with query and fragment. `wendle://chat/ID` is the short form of
 * `wendle://./chat/ID`: what stands in the place of a host is the path's first part.
 */
export function appLinkPath(url: URL): string {
  const sessionId = codeSessionIdOf(url)
  if (sessionId !== null) return codeSessionPath(sessionId)
  const { host, pathname, search, hash } = url
  const start = host && host !== "." ? `/${host}` : ""
  return `${start}${pathname}${search}${hash}`
}
