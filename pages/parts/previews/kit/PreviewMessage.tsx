/*
 * Draws a line of text whose kind picks its ARIA role and its look from one table.
 */
import type { ReactNode } from "react"
import { SivoTypographyP } from "../../../base/design-system/index.ts"

/**
 * The keys are also the values that a message's kind accepts, so a new entry here widens that
 * type.
 */
const kinds = {
  note: { role: "status", variant: "muted" },
  failure: { role: "alert", variant: "default" }
} as const

export interface PreviewMessageProps {
  readonly kind: keyof typeof kinds
  readonly children: ReactNode
}

/** A line that a preview says about its file. */
export function PreviewMessage({ kind, children }: PreviewMessageProps) {
  return (
    <SivoTypographyP size="sm" {...kinds[kind]} className="min-w-0 wrap-anywhere">
      {children}
    </SivoTypographyP>
  )
}
