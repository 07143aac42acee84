/*
 * Draws a small loader beside a shimmering line of text, inside a box with the status role, so
 * that screen readers announce the text politely without taking the focus away.
 */
import type { ReactNode } from "react"
import { SivoTaskLoader, SivoTypographySpan } from "../../../base/design-system/index.ts"

/** Says what the reader waits for, while nothing else moves. */
export function MessageStatus({ children }: { readonly children: ReactNode }) {
  return (
    <div role="status" className="-ms-hang mt-4 mb-1 flex min-h-6 items-center gap-2">
      <SivoTaskLoader variant="thinking" className="size-4" />
      <SivoTypographySpan
        size="sm"
        weight="medium"
        variant="subtle"
        isShimmering
        className="min-w-0"
      >
        {children}
      </SivoTypographySpan>
    </div>
  )
}
