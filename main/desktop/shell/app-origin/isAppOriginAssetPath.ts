const PUBLIC_RESOURCE_PREFIXES = [
  "/animations/",
  "/favicons/",
  "/fonts/",
  "/icons/",
  "/images/",
  "/sounds/",
  "/splash-screens/"
]
const PUBLIC_RESOURCE_FILES = new Set(["/favicon.ico", "/robots.txt"])
const DEV_SERVER_PREFIXES = ["/@", "/node_modules/"]
const DEV_SERVER_ROOT_MODULE = /\.(?:[jt]sx?|mjs|css|json|svg|woff2)$/

/** Whether the path names a file that ships with the pages, rather than a page of the app. */
export function isAppOriginAssetPath(
  pathname: string,
  { dev }: { readonly dev: boolean }
): boolean {
  if (hasTraversal(pathname)) return false
  return (
    pathname.startsWith("/assets/") ||
    PUBLIC_RESOURCE_PREFIXES.some((prefix) => pathname.startsWith(prefix)) ||
    PUBLIC_RESOURCE_FILES.has(pathname) ||
    (dev &&
      (DEV_SERVER_PREFIXES.some((prefix) => pathname.startsWith(prefix)) ||
        DEV_SERVER_ROOT_MODULE.test(pathname)))
  )
}

/** Address parsers resolve "..", but not where a separator is written as an escape. */
export function hasTraversal(pathname: string): boolean {
  try {
    const path = decodeURIComponent(pathname)
    return path.includes("\0") || path.split(/[/\\]/).includes("..")
  } catch {
    return true
  }
}
