/*
 * Draws a label between two dashed lines, a short one before it and one after it that fills the
 * remaining width. The lines are hidden from screen readers, which get the label alone.
 */
import type { ReactNode } from "react"
import { SivoTextTruncator, typographyVariants } from "../../../base/design-system/index.ts"

/** A line across the page, with what happened at that place. */
export function ExecutionHeader({ label }: { readonly label: ReactNode }) {
  return (
    <div className="mb-2 flex min-h-6 items-center gap-2.5">
      <span aria-hidden className="w-6 min-w-2 border-t border-dashed border-darker" />
      <SivoTextTruncator
        className={typographyVariants({ size: "xs", variant: "hint", className: "whitespace-pre" })}
      >
        {label}
      </SivoTextTruncator>
      <span aria-hidden className="min-w-2 flex-1 border-t border-dashed border-darker" />
    </div>
  )
}
