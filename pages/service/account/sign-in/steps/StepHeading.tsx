/*
 * Draws a step's title as a second-level heading, and below it a muted paragraph only when there
 * is a description; long words wrap rather than run out of the window.
 */
import type { ReactNode } from "react"
import { SivoTypographyP } from "../../../../base/design-system/index.ts"

export interface StepHeadingProps {
  readonly title: string
  readonly description?: ReactNode
}

export function StepHeading({ title, description }: StepHeadingProps) {
  return (
    <header className="mb-6">
      <h2 className="text-title-lg wrap-anywhere">{title}</h2>
      {description && (
        <SivoTypographyP variant="muted" className="mt-1.5 wrap-anywhere">
          {description}
        </SivoTypographyP>
      )}
    </header>
  )
}
