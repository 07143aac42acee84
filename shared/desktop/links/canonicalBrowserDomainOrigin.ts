import { isWebUrl, parseWebUrl } from "./webUrl.ts"

/** They could show people another address than the one that is meant. */
const CONTROL_OR_BIDI_CHARS = /[\p{Cc}\u061c\u200e\u200f\u202a-\u202e\u2066-\u2069]/u
const AUTHORITY_USERINFO = /^[a-z][a-z\d+.-]*:[\\/]*[^\\/?#]*@/i

/** Anybody can have a name below these, also "www": it is then another site than the suffix itself. */
const NON_FOLDABLE_WWW_SUFFIXES: ReadonlySet<string> = new Set([
  "ac.uk",
  "blogspot.com",
  "co.jp",
  "co.uk",
  "com.au",
  "com.br",
  "github.io",
  "gitlab.io",
  "gov.au",
  "gov.uk",
  "netlify.app",
  "nhs.uk",
  "org.uk",
  "pages.dev",
  "vercel.app",
  "web.app",
  "workers.dev"
])

/** One name for a website, whichever way its address is written; null for what is no web address. */
export function canonicalBrowserDomainOrigin(input: string | URL): string | null {
  const url = typeof input === "string" ? parseShown(input) : isWebUrl(input) ? input : null
  if (!url || url.username || url.password || url.port === "0") return null
  const host = url.hostname.toLowerCase().replace(/\.+$/, "")
  if (!host || host.startsWith(".") || host.includes("..")) return null
  return `${url.protocol}//${withoutWww(host)}${url.port && `:${url.port}`}`
}

function parseShown(input: string): URL | null {
  const text = input.trim()
  if (!text || CONTROL_OR_BIDI_CHARS.test(text) || AUTHORITY_USERINFO.test(text)) return null
  return parseWebUrl(text)
}

function withoutWww(host: string): string {
  if (!host.startsWith("www.")) return host
  const rest = host.slice("www.".length)
  const isSite = rest.includes(".") && !rest.startsWith("www.")
  return isSite && !NON_FOLDABLE_WWW_SUFFIXES.has(rest) ? rest : host
}
