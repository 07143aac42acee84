import type { ReactNode } from "react"
import { SivoTypographyH3 } from "../../../base/design-system/index.ts"

export interface CheatsheetSectionProps {
  readonly heading: string
  /** Pairs of `dt` and `dd`, each in a `div`. */
  readonly children: ReactNode
}

/** Keys that are what they are, and what they do. */
export function CheatsheetSection({ heading, children }: CheatsheetSectionProps) {
  return (
    <section aria-label={heading}>
      <SivoTypographyH3 size="xs" weight="medium" variant="subtle" className="pt-4 pb-1">
        {heading}
      </SivoTypographyH3>
      <dl>{children}</dl>
    </section>
  )
}
