/** The cookie by which the service knows the user's language. */
export const LANG_COOKIE_NAME = "lang"
/** A year, in seconds. */
export const LANG_COOKIE_MAX_AGE = 60 * 60 * 24 * 365

/** The domain that shares the cookie, for a host in it; none for other hosts. */
export function getLanguageCookieDomain(
  configuredDomain: string,
  hostname: string
): string | undefined {
  const [host = ""] = configuredDomain.replace(/^https?:\/\//, "").split(/[/:]/)
  const domain = host.replace(/^\./, "").toLowerCase()
  const isInside = `.${hostname.toLowerCase()}`.endsWith(`.${domain}`)
  return domain && isInside ? `.${domain}` : undefined
}
