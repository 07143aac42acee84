const INTERCOM_CONSENT_COOKIE_NAME = "support-messenger-consent"
const INTERCOM_CONSENT_MAX_AGE_SECONDS = 60 * 60 * 24 * 180

/** What the cookie holds for an owner: an id, without the signs that end a cookie's value. */
export const encodeConsentOwner = (owner: string): string => encodeURIComponent(owner)

/** Without a domain the cookie is one of the page's own host. */
export function setConsentCookieOnDomain(encoded: string, domain: string | null): void {
  writeCookie(encoded, domain, INTERCOM_CONSENT_MAX_AGE_SECONDS)
}

/** A page can see several: one for each domain that holds its host. */
export function readConsentCookies(): readonly string[] {
  const start = `${INTERCOM_CONSENT_COOKIE_NAME}=`
  return document.cookie
    .split("; ")
    .filter((cookie) => cookie.startsWith(start))
    .map((cookie) => cookie.slice(start.length))
}

/**
 * Keeps an owner's consent for all pages of the service: on the broadest domain that takes the cookie.
 * Public suffixes, such as "co.uk", take none.
 */
export function writeConsentCookie(owner: string): void {
  const domains = cookieDomains(location.hostname)
  for (const domain of [...domains, null]) writeCookie("", domain, 0)
  const encoded = encodeConsentOwner(owner)
  for (const domain of domains) {
    setConsentCookieOnDomain(encoded, domain)
    if (readConsentCookies().includes(encoded)) return
  }
  setConsentCookieOnDomain(encoded, null)
}

/** The domains that hold a host, broadest first. */
export function cookieDomains(hostname: string): readonly string[] {
  const labels = hostname.split(".")
  const isAddress = /^[\d.]+$|:/.test(hostname)
  if (isAddress) return []
  return labels.slice(1).map((_, index) => labels.slice(labels.length - 2 - index).join("."))
}

function writeCookie(value: string, domain: string | null, maxAge: number): void {
  document.cookie = [
    `${INTERCOM_CONSENT_COOKIE_NAME}=${value}`,
    `max-age=${maxAge}`,
    "path=/",
    ...(domain === null ? [] : [`domain=${domain}`]),
    "SameSite=Lax",
    ...(location.protocol === "https:" ? ["Secure"] : [])
  ].join("; ")
}
