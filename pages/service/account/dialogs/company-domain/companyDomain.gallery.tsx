/*
 * Shows the company-domain dialog in four fixed steps, without a main process. Each example joins
 * one step to the same idle handlers, so pressing or typing changes nothing.
 */
import type { GallerySection } from "../../../../base/design-system/gallery/GallerySection.ts"
import { CompanyDomainDialog } from "./CompanyDomainDialog.tsx"
import { emptyForm, refuse, type CompanyDomainStep } from "./companyDomainStep.ts"
import type { CompanyDomain } from "./useCompanyDomain.ts"

/**
 * `Omit` leaves out just the step, so a new handler in `CompanyDomain` must be added here before
 * this compiles.
 */
const standing: Omit<CompanyDomain, "step"> = {
  open: () => {},
  close: () => {},
  type: () => {},
  check: async () => {},
  use: async () => {}
}
const example = (step: CompanyDomainStep) => ({
  Example: () => <CompanyDomainDialog domain={{ ...standing, step }} />,
  frameHeight: 340
})
/**
 * Comes to 110 characters, nine times ten and twenty more, to show how the title and the refusal
 * wrap.
 */
const host = `${"very-long-".repeat(9)}name.company.example`

export default {
  title: "Company address",
  examples: {
    Empty: example(emptyForm(false)),
    Refused: example(refuse({ ...emptyForm(true), input: host }, { status: "unreachable", host })),
    Found: example({
      type: "confirmation",
      wendleURL: `https://${host}/`,
      host,
      isMoved: false,
      connection: "idle"
    }),
    Leaving: example({
      type: "confirmation",
      wendleURL: "https://oska.halden.example/",
      host: "oska.halden.example",
      isMoved: false,
      connection: "quit_pending"
    })
  }
} satisfies GallerySection
