/*
 * Renders a titled section that also carries its title as label, so that it can be found by name
 * as a region.
 */
import type { ReactNode } from "react"
import { SivoTypographyH2 } from "../../../base/design-system/index.ts"

export interface PageSectionProps {
  readonly title: string
  readonly children: ReactNode
}

export const PageSection = ({ title, children }: PageSectionProps) => (
  <section aria-label={title}>
    <SivoTypographyH2 size="lg" weight="semibold" className="mb-2">
      {title}
    </SivoTypographyH2>
    {children}
  </section>
)
