/*
 * Builds the legal section of the help menu from the organization's own links or, without these,
 * from the two general addresses. The result is null rather than a section with a heading and no
 * entries.
 */
import { IconExternalLink, IconShield, IconText } from "../../../base/design-system/index.ts"
import type { HelpLink, HelpSection } from "./HelpLink.ts"

/** An organization's own legal page. */
export interface LegalLink {
  readonly label: string
  readonly href: string
}

export interface TermsAndPrivacy {
  readonly externalLinks: {
    readonly termsOfServiceUrl: string | null
    readonly privacyPolicyUrl: string | null
  }
  /** They stand in place of the others, also when there are none. */
  readonly legalLinks?: readonly LegalLink[] | null
  readonly sectionLabel: string
  readonly termsOfServiceLabel: string
  readonly privacyPolicyLabel: string
}

/** Null when there is nothing to read. */
export function buildTermsAndPrivacySection({
  externalLinks: { termsOfServiceUrl, privacyPolicyUrl },
  legalLinks,
  sectionLabel,
  termsOfServiceLabel,
  privacyPolicyLabel
}: TermsAndPrivacy): HelpSection | null {
  // An empty array is truthy: with `[]` the general links below are skipped as well and the result
  // is null. Only null or undefined lets them in.
  const links = legalLinks ? createExternalHelpLinks(legalLinks) : []
  if (!legalLinks && termsOfServiceUrl !== null) {
    links.push({
      id: "link_terms_of_service",
      label: termsOfServiceLabel,
      Icon: IconText,
      href: termsOfServiceUrl,
      isExternalLink: true
    })
  }
  if (!legalLinks && privacyPolicyUrl !== null) {
    links.push({
      id: "link_privacy_policy",
      label: privacyPolicyLabel,
      Icon: IconShield,
      href: privacyPolicyUrl,
      isExternalLink: true
    })
  }
  return links.length > 0 ? { label: sectionLabel, links } : null
}

/**
 * The id comes from the address, so entries of one list need different addresses to be told apart.
 */
const createExternalHelpLinks = (links: readonly LegalLink[]): HelpLink[] =>
  links.map(({ label, href }) => ({
    id: `link_${href}`,
    label,
    Icon: IconExternalLink,
    href,
    isExternalLink: true
  }))
