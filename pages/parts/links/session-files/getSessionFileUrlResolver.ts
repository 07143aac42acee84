import {
  decodeEscapes,
  isHomeLink,
  isWindowsDiskPath,
  localFilePath
} from "#shared/desktop/links/index.ts"
import { hasUrlScheme } from "../module-links/moduleLinkTarget.ts"

export interface SessionPlace {
  /** Where the session runs, such as "local". */
  readonly currentHostKind: string
  /** The folder that the session works in. */
  readonly cwd?: string | null | undefined
}

export type ResolveFileUrl = (reference: string) => string

/** Files that only the session itself can read. */
const SESSION_FILE = /^session-file:/i

/**
 * Finds where the page loads the files that a session's texts name. `hostFileUrls` gives the address of
 * an absolute path, for each kind of host whose files the page can reach.
 */
export function getSessionFileUrlResolver(
  { currentHostKind, cwd }: SessionPlace,
  hostFileUrls: ReadonlyMap<string, (absolutePath: string) => string>
): ResolveFileUrl | null {
  const toHostUrl = hostFileUrls.get(currentHostKind)
  if (!toHostUrl) return null
  return (reference) => {
    if (SESSION_FILE.test(reference)) return ""
    const filePath = /^file:/i.test(reference) && localFilePath(new URL(reference))
    if (filePath) return toHostUrl(filePath)
    const path = decodeEscapes(reference)
    // Two slashes begin an address on another server.
    if (path.startsWith("//")) return reference
    if (path.startsWith("/") || isWindowsDiskPath(path)) return toHostUrl(path)
    if (isHomeLink(path) || hasUrlScheme(path) || !cwd) return reference
    return toHostUrl(`${cwd.replace(/[\\/]$/, "")}/${path}`)
  }
}
