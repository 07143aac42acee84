import { canonicalBrowserDomainOrigin } from "#shared/desktop/links/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"

/** The websites whose links the user lets open without a question, the oldest first. */
export type TrustedOrigins = Readonly<Record<string, unknown>>

export const TRUSTED_EXTERNAL_LINK_DOMAINS_STORAGE_KEY = "trusted-external-link-domains"
const MAX_TRUSTED_EXTERNAL_LINK_ORIGINS = 200
/** A host has at most 253 characters. */
const MAX_TRUSTED_EXTERNAL_LINK_ORIGIN_LENGTH = "https://".length + 253 + ":65535".length

/** The same object when there is nothing to add. */
export function addTrustedExternalLinkTarget(
  trustedDomains: TrustedOrigins,
  url: string
): TrustedOrigins {
  const key = canonicalBrowserDomainOrigin(url)
  if (!key || trustedDomains[key] === true) return trustedDomains
  const kept = Object.entries(trustedDomains).filter(([origin, isSet]) => isSet && origin !== key)
  return Object.fromEntries([...kept.slice(-(MAX_TRUSTED_EXTERNAL_LINK_ORIGINS - 1)), [key, true]])
}

export function readTrustedExternalLinkOriginsFromMap(trustedDomains: unknown): readonly string[] {
  if (!isRecord(trustedDomains)) return []
  const origins = new Set<string>()
  for (const [stored, isTrusted] of Object.entries(trustedDomains)) {
    const origin = isTrusted === true ? canonicalBrowserDomainOrigin(stored) : null
    if (origin && origin.length <= MAX_TRUSTED_EXTERNAL_LINK_ORIGIN_LENGTH) origins.add(origin)
    if (origins.size === MAX_TRUSTED_EXTERNAL_LINK_ORIGINS) break
  }
  return [...origins]
}

/** Undefined when there are none, or none that can be read. */
export function readTrustedExternalLinkOrigins(): readonly string[] | undefined {
  const origins = readTrustedExternalLinkOriginsFromMap(readTrustedExternalLinkDomains())
  return origins.length > 0 ? origins : undefined
}

/** What is stored, as it is; undefined when nothing can be read. */
export function readTrustedExternalLinkDomains(): unknown {
  try {
    const text = globalThis.localStorage?.getItem(TRUSTED_EXTERNAL_LINK_DOMAINS_STORAGE_KEY)
    return text ? JSON.parse(text) : undefined
  } catch {
    return undefined
  }
}

/** Trusts more websites, in every page of the app. */
export function persistTrustedBrowserOriginsInLocalStorage(origins: readonly string[]): void {
  if (origins.length === 0 || typeof window === "undefined") return
  const key = TRUSTED_EXTERNAL_LINK_DOMAINS_STORAGE_KEY
  try {
    const stored = readTrustedExternalLinkDomains()
    const kept = Object.entries(isRecord(stored) ? stored : {}).filter(
      ([, isTrusted]) => isTrusted === true
    )
    const next = origins.reduce(addTrustedExternalLinkTarget, Object.fromEntries(kept))
    localStorage.setItem(key, JSON.stringify(next))
    // The browser tells other pages only.
    window.dispatchEvent(new StorageEvent("local-storage", { key }))
  } catch {
    // The storage is full: the user is asked again.
  }
}
