/*
 * Names a picture by the last non-empty segment of its URL or path, or else by the host or the
 * whole reference.
 */
import { isWindowsDiskPath, trailingLineFragment } from "#shared/desktop/links/index.ts"

/** What a picture is called that cannot be shown. */
export function imageFileName(file: string): string {
  // A disk path such as C:\a.png would parse as a URL with the scheme "c:".
  const url = isWindowsDiskPath(file) ? null : URL.parse(file)
  if (url) return lastSegment(url.pathname.split("/")) ?? (url.hostname || file)
  const lines = trailingLineFragment(file)
  const path = lines ? file.slice(0, -lines.length) : file
  const [first = "", ...others] = path.split(isWindowsDiskPath(path) ? /[\\/]/ : "/")
  return lastSegment(first === "~" ? others : [first, ...others]) ?? file
}

const lastSegment = (segments: readonly string[]): string | undefined => segments.findLast(Boolean)
