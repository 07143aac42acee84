import { PARENT_SEGMENT, SEPARATOR, withFragmentInFileName } from "./withFragmentInFileName.ts"

/** Where a path would leave the folder that it is resolved in. */
const ROOT_START = /^(?:[\\/]|[a-z]:)/i

/** Begins with "~/". */
export function isHomeLink(link: string): boolean {
  return link.startsWith("~") && SEPARATOR.test(link.charAt(1))
}

/** The file that a link such as "~/notes.md" names. `home` is the folder's address, with a slash. */
export function homeFileUrl(link: string, home: URL): URL | null {
  if (!isHomeLink(link) || /\p{Cc}| $/u.test(link)) return null
  const path = escapeStrayPercent(link.slice(2))
  const [withoutQuery = ""] = path.split(/[?#]/)
  const isClimbing = withoutQuery.split(SEPARATOR).some((segment) => PARENT_SEGMENT.test(segment))
  if (isClimbing || ROOT_START.test(path)) return null
  const resolved = new URL(`./${path}`, home)
  const url = resolved.pathname === home.pathname ? withFragmentInFileName(resolved) : resolved
  const isInside = url.host === home.host && url.pathname.startsWith(home.pathname)
  return isInside && url.pathname.length > home.pathname.length ? url : null
}

function escapeStrayPercent(path: string): string {
  return path.replaceAll(/%(?![0-9a-f]{2})/gi, "%25")
}
