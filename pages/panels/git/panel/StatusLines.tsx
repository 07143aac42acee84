/*
 * Draws the muted lines that stand in for content. DiffMessage centers a Message in the room of
 * the diff, so both share one look and the status role that screen readers announce.
 */
import type { ReactNode } from "react"
import { SivoTypographyP } from "../../../base/design-system/index.ts"

interface StatusLineProps {
  readonly children: ReactNode
}

/** Stands where changes would be. */
export function Message({ children }: StatusLineProps) {
  return (
    <SivoTypographyP size="sm" variant="muted" role="status" className="p-4 wrap-anywhere">
      {children}
    </SivoTypographyP>
  )
}

/** Stands where a diff would be. */
export function DiffMessage({ children }: StatusLineProps) {
  return (
    <div className="flex size-full items-center justify-center overflow-auto text-center">
      <Message>{children}</Message>
    </div>
  )
}
