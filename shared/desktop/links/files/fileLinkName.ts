import { fileResourceHref } from "./fileResourceHref.ts"
import { LINE_SUFFIX } from "./lineNotation.ts"
import { decodeEscapes } from "./localFilePath.ts"
import { pathLocations } from "./pathLocations.ts"
import { SEPARATOR, withFragmentInFileName } from "./withFragmentInFileName.ts"

/** The name of the file that a link leads to, as notices show it. */
export function fileLinkName(link: string | URL): string {
  const url = typeof link === "string" ? URL.parse(localFileLinkHref(link) ?? "") : link
  if (!url) return lastSegment(String(link))
  const location = pathLocations(withFragmentInFileName(url)).at(-1)?.url ?? url
  return decodeEscapes(lastSegment(location.pathname))
}

/**
 * The address of the file that a link's text names; `cwd` is the folder of relative paths. A place in
 * the file stays readable as one.
 */
export function localFileLinkHref(link: string, cwd?: string): string | null {
  if (/^file:/i.test(link)) return URL.parse(link)?.href ?? null
  const path = link.split("#", 1)[0] ?? ""
  const lines = LINE_SUFFIX.exec(path)?.[0] ?? ""
  const name = decodeEscapes(path.slice(0, path.length - lines.length))
  const href = fileResourceHref(name, cwd)
  return href && withFragmentInFileName(new URL(href + lines + link.slice(path.length))).href
}

function lastSegment(path: string): string {
  return path.split(SEPARATOR).findLast(Boolean) ?? path
}
