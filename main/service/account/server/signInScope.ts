import { resolveRegistrableDomain } from "../domain-suffix/resolveRegistrableDomain.ts"
import { parseDnsHostname, type DomainOptions } from "./parseServerURL.ts"

/** How a server wants people to sign in from a desktop. */
export interface ServerOidcSettings {
  readonly issuer: string
  readonly audience: string
  readonly clientId: string
}

const PRINTABLE = /^[\x21-\x7e]+$/

/**
 * The domain in which everything must lie that has to do with signing in to a server. A company has
 * its whole domain; on ours, where many companies are neighbours, each has the part that it is in.
 */
export function getSignInScope(
  hostname: string,
  buildHostname: string,
  { resolveDomain = resolveRegistrableDomain }: DomainOptions = {}
): string | null {
  const domain = resolveDomain(hostname)
  if (domain === null || domain !== resolveDomain(buildHostname)) return domain
  if (hostname === domain) return hostname
  const parent = hostname.slice(hostname.indexOf(".") + 1)
  return parent === domain ? hostname : parent
}

export function isWithinScope(hostname: string, scope: string): boolean {
  return hostname === scope || hostname.endsWith(`.${scope}`)
}

/** The same settings when the server may send people there, else null. */
export function validateServerOidc(
  settings: ServerOidcSettings,
  serverURL: string,
  buildHostname: string,
  options?: DomainOptions
): ServerOidcSettings | null {
  const server = URL.parse(serverURL)
  const scope = server && getSignInScope(server.hostname, buildHostname, options)
  if (!scope) return null
  const isAllowed = (text: string): boolean => {
    const url = PRINTABLE.test(text) ? URL.parse(text) : null
    if (!url || url.protocol !== "https:" || url.username || url.password) return false
    const hostname = parseDnsHostname(url.hostname)
    return hostname !== null && isWithinScope(hostname, scope)
  }
  const { issuer, audience, clientId } = settings
  return isAllowed(issuer) && isAllowed(audience) && PRINTABLE.test(clientId) ? settings : null
}
