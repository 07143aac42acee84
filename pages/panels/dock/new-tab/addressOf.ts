const EXPLICIT_WEB_SCHEME = /^https?:\/\//i
/** This machine, and others of its own network. */
const LOCAL_ADDRESS = new RegExp(
  String.raw`^(?:(?:[\w-]+\.)*(?:localhost|local)|\[::1\]|(?:127|10)(?:\.\d+){3}|` +
    String.raw`(?:192\.168|172\.(?:1[6-9]|2\d|3[01]))(?:\.\d+){2})(?::\d+)?(?:[/?#]|$)`,
  "i"
)
/** Its top-level label, its port and what follows the host. */
const PUBLIC_HOST =
  /^(?:[\p{L}\p{N}](?:[\p{L}\p{N}-]*[\p{L}\p{N}])?\.)+(\p{L}{2,}|xn--[a-z\d-]+)(:\d+)?([/?#].*)?$/iu

/** Names of files are searched for, also where a country has taken their ending for its addresses. */
const CODE_FILE_EXTENSIONS = new Set(
  (
    "ts tsx js jsx mjs cjs json py rb rs go java kt swift cc cpp cs php sh bash zsh ps pl md mdx txt " +
    "css scss html xml yaml yml toml lock sql vue svelte lua zig ml hs ex dart log csv"
  ).split(" ")
)

/** The web address that a search spells, or null when it is only words. */
export function addressOf(query: string): string | null {
  const text = query.trim()
  if (text === "" || /\s/.test(text)) return null
  if (EXPLICIT_WEB_SCHEME.test(text)) return read(text)
  if (LOCAL_ADDRESS.test(text)) return read(`http://${text}`)
  const host = PUBLIC_HOST.exec(text)
  if (!host) return null
  const [, topLevel = "", port, rest] = host
  const isFileName = !port && !rest && CODE_FILE_EXTENSIONS.has(topLevel.toLowerCase())
  return isFileName ? null : read(`https://${text}`)
}

function read(address: string): string | null {
  return URL.parse(address)?.href ?? null
}
