import {
  decodeEscapes,
  homeFileUrl,
  isHomeLink,
  isWindowsDiskPath,
  localFileLinkHref
} from "#shared/desktop/links/index.ts"

export interface ModuleLinkContext {
  /** Whether files of this machine may be opened. */
  readonly opensFiles: boolean
  /** The folder of relative paths. */
  readonly workspace?: string | null | undefined
  readonly home?: URL | null | undefined
}

export type ModuleLinkTarget =
  | { readonly kind: "url"; readonly url: URL }
  /** A path of the user's own folder that leads nowhere, or not yet. */
  | { readonly kind: "home" }
  | { readonly kind: "none" }

/** What a link names. Whether a file may be opened is still up to the caller. */
export function moduleLinkTarget(
  href: string,
  { opensFiles, workspace, home }: ModuleLinkContext
): ModuleLinkTarget {
  if (opensFiles && isHomeLink(href)) {
    const url = home ? homeFileUrl(href, home) : null
    return url ? { kind: "url", url } : { kind: "home" }
  }
  const url = URL.parse(addressOf(href, opensFiles, workspace ?? undefined) ?? "")
  return url ? { kind: "url", url } : { kind: "none" }
}

function addressOf(href: string, opensFiles: boolean, workspace?: string): string | null {
  // Markdown escapes the backslashes.
  if (isWindowsDiskPath(decodeEscapes(href))) return localFileLinkHref(href)
  // As it is written: an escaped character of an address means something else than the character.
  if (hasUrlScheme(href)) return href
  if (href.startsWith("/") && opensFiles) return localFileLinkHref(href)
  return workspace === undefined ? null : localFileLinkHref(href, workspace)
}

export function hasUrlScheme(text: string): boolean {
  return /^[a-z][a-z\d+.-]+:/i.test(text)
}
