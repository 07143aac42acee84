/*
 * Centres a message in the free space with optional buttons below it; the text has the status
 * role, so that screen readers can announce it when it changes.
 */
import type { ReactNode } from "react"
import { SivoTypographyP } from "../../../base/design-system/index.ts"

export interface FileMessageProps {
  readonly text: ReactNode
  /** What can be done about it. */
  readonly children?: ReactNode
}

/** Stands where a file would be. */
export function FileMessage({ text, children }: FileMessageProps) {
  return (
    <div className="flex size-full flex-col items-center justify-center gap-3 p-6 text-center">
      <SivoTypographyP size="sm" variant="muted" role="status" className="max-w-96 wrap-anywhere">
        {text}
      </SivoTypographyP>
      <div className="flex flex-wrap justify-center gap-2">{children}</div>
    </div>
  )
}
