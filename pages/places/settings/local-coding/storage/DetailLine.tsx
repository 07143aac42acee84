/*
 * Puts a muted label and its value side by side on one baseline. The digits are equally wide, so a
 * figure that changes does not make the line jump.
 */
import type { ReactNode } from "react"
import { SivoTypographySpan } from "../../../../base/design-system/index.ts"

export interface DetailLineProps {
  readonly label: ReactNode
  readonly children: ReactNode
}

/** What something is, and how much of it. */
export const DetailLine = ({ label, children }: DetailLineProps) => (
  <div className="flex items-baseline gap-2">
    <SivoTypographySpan size="sm" variant="muted">
      {label}
    </SivoTypographySpan>
    <SivoTypographySpan size="sm" weight="medium" className="tabular-nums">
      {children}
    </SivoTypographySpan>
  </div>
)
