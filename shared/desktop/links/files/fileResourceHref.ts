/** Begins with a drive, such as "C:\" or "c:/". */
export function isWindowsDiskPath(path: string): boolean {
  return /^[a-z]:[\\/]/i.test(path)
}

/** The address of the file that a path or an address names; `cwd` is the folder of relative paths. */
export function fileResourceHref(uri: string, cwd?: string): string | null {
  // A drive letter is no scheme, though the parser takes it for one.
  const isWindowsPath = isWindowsDiskPath(uri) || uri.startsWith("\\\\")
  const url = isWindowsPath ? null : URL.parse(uri)
  if (url) return url.protocol === "file:" ? url.href : null
  if (!uri) return null
  const isWindows = isWindowsPath || (cwd !== undefined && isWindowsDiskPath(cwd))
  const withSlashes = (path: string) => (isWindows ? path.replaceAll("\\", "/") : path)
  const path = withSlashes(uri)
  if (/^(?:\/|[a-z]:\/)/i.test(path)) return hrefOfPath(path)
  return cwd === undefined ? null : hrefOfPath(`${withSlashes(cwd).replace(/\/$/, "")}/${path}`)
}

function hrefOfPath(path: string): string | null {
  const encoded = path
    .toWellFormed()
    .split("/")
    .map((segment, index) =>
      index === 0 && /^[a-z]:$/i.test(segment) ? segment : encodeURIComponent(segment)
    )
    .join("/")
  // The first name of a network path is the server.
  const start = path.startsWith("//") ? "file:" : path.startsWith("/") ? "file://" : "file:///"
  return URL.parse(start + encoded)?.href ?? null
}
