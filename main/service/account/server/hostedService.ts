import type { DesktopConfig } from "./RuntimeConfig.ts"

/** The service that the app comes with. */
export const BUILD_HOME_SERVER: DesktopConfig = {
  wendleURL: "https://oska-cloud.localhost/",
  wendleWsURL: null
}

/** Its own web apps are right below this name. */
export const QUORVEL_APPS_DOMAIN = "oska-apps.localhost"

/** Where it shows pages of other makers, each on a host of its own. */
export const APP_PAGES_SOURCE = `https://*.${QUORVEL_APPS_DOMAIN}`

const serviceDomain = new URL(BUILD_HOME_SERVER.wendleURL).hostname
const regionalDomains = new Set([`eu.${serviceDomain}`, `us.${serviceDomain}`])

/** Whether everybody's accounts are at this host, and not those of one company. */
export function isSaasWendleHost(hostname: string): boolean {
  return hostname === serviceDomain
}

/** The host name when it is one of ours under which people chat, such as "chat.acme.SERVICE". */
export function parseQuorvelChatHostname(hostname: string): string | null {
  const isTenant = hostname.startsWith("chat.") && hostname.endsWith(`.${serviceDomain}`)
  return isSaasWendleHost(hostname) || isTenant ? hostname : null
}

/**
 * Whom a token for a company's own part of our service is meant for, when the app came there from the
 * service that everybody uses. Null anywhere else.
 */
export function derivePrivateCloudApiAudience(resolvedURL: string, homeURL: string): string | null {
  const home = URL.parse(homeURL)
  const resolved = URL.parse(resolvedURL)
  if (home?.protocol !== "https:" || !isSaasWendleHost(home.hostname)) return null
  if (resolved?.protocol !== "https:") return null
  const { hostname, port, username, password } = resolved
  if (port || username || password) return null
  if (!parseQuorvelChatHostname(hostname) || isSaasWendleHost(hostname)) return null
  if (!hostname.startsWith("chat.")) return null
  const tenant = hostname.slice("chat.".length)
  return regionalDomains.has(tenant) ? null : `https://api.${tenant}`
}
