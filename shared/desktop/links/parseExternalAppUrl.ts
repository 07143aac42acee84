import { isWebUrl } from "./webUrl.ts"

/**
 * They show a page's own content or the browser's own pages, reach files and network drives, or run
 * programs with what the address says.
 */
const BLOCKED_EXTERNAL_APP_SCHEMES: ReadonlySet<string> = new Set(
  [
    ["about", "blob", "data", "filesystem", "javascript", "vbscript", "view-source"],
    ["chrome", "chrome-extension", "devtools", "edge"],
    ["file", "afp", "smb", "nfs", "disk", "disks", "res", "mk", "shell", "search", "search-ms"],
    ["hcp", "ie.http", "ms-appinstaller", "ms-help", "ms-msdt", "ms-officecmd"],
    ["nntp", "vnd.ms.radio"]
  ].flatMap((names) => names.map((name) => `${name}:`))
)

/** A link that another program of the user may open, or null. Web addresses are none. */
export function parseExternalAppUrl(input: string): URL | null {
  // Parsers skip some of these characters, and programs read them in ways of their own.
  // oxlint-disable-next-line no-control-regex -- control characters are what it looks for
  if (/[\u0000-\u0020\u007f\\]/.test(input)) return null
  const url = URL.parse(input)
  if (!url || isWebUrl(url)) return null
  const isDrive = url.protocol.length === 2
  const isOurs = url.protocol.startsWith("local+")
  return isDrive || isOurs || BLOCKED_EXTERNAL_APP_SCHEMES.has(url.protocol) ? null : url
}
