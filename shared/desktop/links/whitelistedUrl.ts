/** Where the app's pages and the service live. */
const QUORVEL_AI_DOMAINS = ["oska.localhost", "oska-cloud.localhost"]
/** Where the service keeps its files, when not on its own domain. */
const STORAGE_BUCKET_DOMAINS: readonly string[] = []
const BLOCKED_PROTOCOLS = new Set(["blob:", "data:", "file:", "javascript:", "vbscript:"])

export type WhitelistedUrlType = "quorvel_ai_domain" | "storage" | "other"

/** Why an address that a model wrote may be used without a question; undefined when it may not. */
export function getWhitelistedUrlType(
  url: string,
  additionalDomains: readonly string[] = []
): WhitelistedUrlType | undefined {
  if (isRelativePath(url)) return "quorvel_ai_domain"
  const parsed = URL.parse(url)
  if (!parsed || hasBlockedProtocol(parsed)) return undefined
  if (matchesDomain(parsed, QUORVEL_AI_DOMAINS)) return "quorvel_ai_domain"
  if (matchesDomain(parsed, STORAGE_BUCKET_DOMAINS)) return "storage"
  return matchesDomain(parsed, additionalDomains) ? "other" : undefined
}

export function isWhitelistedUrl(url: string, additionalDomains?: readonly string[]): boolean {
  return getWhitelistedUrlType(url, additionalDomains) !== undefined
}

export function hasBlockedProtocol({ protocol }: URL): boolean {
  return BLOCKED_PROTOCOLS.has(protocol)
}

const anyPage = "https://page.invalid"

/**
 * The address stays on the server of the page that it stands on. Only a browser's own reading tells:
 * "//host", "/\host" and two slashes with a tab between them all name another server.
 */
export function isRelativePath(url: string): boolean {
  return URL.parse(url) === null && URL.parse(url, anyPage)?.origin === anyPage
}

function matchesDomain({ hostname }: URL, domains: readonly string[]): boolean {
  return domains.some((domain) => hostname === domain || hostname.endsWith(`.${domain}`))
}
