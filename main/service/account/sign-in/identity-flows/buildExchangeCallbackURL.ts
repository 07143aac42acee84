import { resolveServiceURL } from "../../resolveServiceURL.ts"

export interface CallbackConfig {
  readonly wendleURL: string
  /** Of the links that lead back into this app. */
  readonly activeScheme: string
}

/** Domains whose development servers have no page for the browser's way back. */
const FALLBACK_LOCAL_DOMAINS: ReadonlySet<string> = new Set(["oska.test"])

/** The page of the service from which the browser returns to the app after a provider's sign-in. */
export function buildExchangeCallbackURL(
  { wendleURL, activeScheme }: CallbackConfig,
  locale: string,
  attemptId: string
): string {
  const url = withoutLocalHost(resolveServiceURL("desktop-auth/complete", { wendleURL }))
  url.searchParams.set("scheme", activeScheme)
  url.searchParams.set("state", attemptId)
  url.searchParams.set("locale", locale)
  return url.href
}

function withoutLocalHost(url: URL): URL {
  const [, domain = ""] = /^p\d+-chat\.local\.(.+)$/.exec(url.hostname) ?? []
  if (!FALLBACK_LOCAL_DOMAINS.has(domain)) return url
  return new URL(`https://chat.${domain}/desktop-auth/complete`)
}
