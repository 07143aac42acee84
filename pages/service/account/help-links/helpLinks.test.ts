/*
 * Checks which links the legal section holds for combinations of general addresses and own links,
 * comparing ids in their order.
 */
import { expect, it } from "vitest"
import { buildTermsAndPrivacySection, type TermsAndPrivacy } from "./buildTermsAndPrivacySection.ts"

const terms = "https://oska.test/terms"
const privacy = "https://oska.test/privacy"

const own = { label: "Works agreement", href: "https://halden.test/agreement" }

// An `ids` of undefined means that no section is built. The row with `[]` proves that an empty
// list still hides both general addresses.
it.each<{
  urls: readonly (string | null)[]
  legalLinks?: TermsAndPrivacy["legalLinks"]
  ids: unknown
}>([
  { urls: [terms, privacy], ids: ["link_terms_of_service", "link_privacy_policy"] },
  { urls: [null, privacy], legalLinks: null, ids: ["link_privacy_policy"] },
  { urls: [null, null], ids: undefined },
  { urls: [terms, privacy], legalLinks: [], ids: undefined },
  { urls: [terms, privacy], legalLinks: [own], ids: [`link_${own.href}`] }
])("links to $ids for $urls and $legalLinks", ({ urls, legalLinks, ids }) => {
  // Defaults replace undefined only; a null in the row passes through as it is.
  const [termsOfServiceUrl = null, privacyPolicyUrl = null] = urls
  const section = buildTermsAndPrivacySection({
    externalLinks: { termsOfServiceUrl, privacyPolicyUrl },
    ...(legalLinks !== undefined && { legalLinks }),
    sectionLabel: "Legal",
    termsOfServiceLabel: "Terms",
    privacyPolicyLabel: "Privacy"
  })
  expect(section?.links.map(({ id }) => id)).toEqual(ids)
})
