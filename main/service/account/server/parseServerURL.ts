import { resolveRegistrableDomain } from "../domain-suffix/resolveRegistrableDomain.ts"

/** For tests of rules that do not depend on real domains. */
export interface DomainOptions {
  readonly resolveDomain?: (hostname: string) => string | null
}

const MAX_HOSTNAME_LENGTH = 253
const LABEL = /^(?!-)[a-z\d-]{1,63}(?<!-)$/

/** A full name of the domain name system in lower case, or null: no address and nothing to rewrite. */
export function parseDnsHostname(text: string): string | null {
  const hostname = text.trim().toLowerCase()
  if (hostname.length > MAX_HOSTNAME_LENGTH) return null
  const labels = hostname.split(".")
  if (labels.length < 2 || !labels.every((label) => LABEL.test(label))) return null
  if (/^\d+$/.test(labels.at(-1)!)) return null
  return URL.parse(`https://${hostname}/`)?.hostname === hostname ? hostname : null
}

/**
 * What a person typed as a server's address, in the one form that is stored and compared:
 * "https://HOST/" or "https://HOST:PORT/". Null when it can be no server.
 */
export function parseServerURL(
  input: string,
  { resolveDomain = resolveRegistrableDomain }: DomainOptions = {}
): string | null {
  const text = input.trim()
  const url = text ? URL.parse(text.includes("://") ? text : `https://${text}`) : null
  if (!url || url.protocol !== "https:" || url.username || url.password) return null
  const hostname = parseDnsHostname(url.hostname)
  if (!hostname || !resolveDomain(hostname)) return null
  return `https://${hostname}${url.port && `:${url.port}`}/`
}
