import {
  canonicalBrowserDomainOrigin,
  hasBlockedProtocol,
  isRelativePath,
  isWhitelistedUrl
} from "#shared/desktop/links/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"

export interface ConfirmationOptions {
  /** Need no question where the link stands. */
  readonly additionalDomains?: readonly string[] | undefined
  /** Of the page. */
  readonly currentOrigin?: string | undefined
}

/** Whether a link that a model wrote may be opened without a question. */
export function shouldOpenLinkWithoutConfirmation(
  url: string,
  trustedDomains: unknown,
  options: ConfirmationOptions = {}
): boolean {
  if (canOpenWithoutExternalLinkConfirmation(url, options)) return true
  const key = getExternalLinkTrustKey(url)
  if (!key || !isRecord(trustedDomains)) return false
  const legacyKey = getLegacyWwwTrustKey(key)
  return trustedDomains[key] === true || (legacyKey !== null && trustedDomains[legacyKey] === true)
}

/** The same by its address alone. */
export function canOpenWithoutExternalLinkConfirmation(
  url: string,
  { additionalDomains, currentOrigin }: ConfirmationOptions = {}
): boolean {
  const parsed = URL.parse(url)
  if (parsed && hasBlockedProtocol(parsed)) return false
  if (isRelativePath(url) || isWhitelistedUrl(url, additionalDomains)) return true
  if (!currentOrigin) return false
  const origin = URL.parse(url, currentOrigin)?.origin
  // Addresses that have no origin all say "null".
  return origin !== undefined && origin !== "null" && origin === URL.parse(currentOrigin)?.origin
}

/** By which the user's trust in a link's website is remembered. A key's own key is itself. */
export function getExternalLinkTrustKey(url: string): string | null {
  return canonicalBrowserDomainOrigin(url)
}

/** How the same website may have been remembered before "www." counted for nothing. */
export function getLegacyWwwTrustKey(canonicalKey: string): string | null {
  const [scheme, host] = canonicalKey.split("://", 2)
  if (!host || host.startsWith("[")) return null
  const candidate = `${scheme}://www.${host}`
  return canonicalBrowserDomainOrigin(candidate) === canonicalKey ? candidate : null
}
