import { useState, type ReactNode } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { cn } from "../../../base/design-system/index.ts"
import { CanvaPreview } from "../../../documents/canvas-preview/index.ts"
import { useAskedLinkOpener } from "../../message-parts/index.ts"

export interface RunningCanvaProps {
  readonly canva: CanvasRecord
  readonly isShown: boolean
  /** How it is written. Seen while the document itself is not. */
  readonly children: ReactNode
}

/** What a document does. Once begun it goes on beside its text, so that a change shows without a new start. */
export function RunningCanva({ canva, isShown, children }: RunningCanvaProps) {
  const { openLink, question } = useAskedLinkOpener({ isOfProgram: true })
  const [running, setRunning] = useState<CanvasRecord | null>(null)
  // Not with each key: half a line is no program.
  if (isShown && running !== canva) setRunning(canva)
  const [hasText, setHasText] = useState(!isShown)
  if (!isShown && !hasText) setHasText(true)
  return (
    <div className="relative flex min-h-0 flex-1 flex-col overflow-clip">
      {hasText && (
        // Whoever has looked at the program can still undo what they did.
        <div className={isShown ? "hidden" : "flex min-h-0 flex-1 flex-col"}>{children}</div>
      )}
      {running && (
        // Of the same size but out of the window, where the browser lets its animations rest.
        <div
          className={cn(
            "absolute inset-0",
            !isShown && "invisible translate-x-full rtl:-translate-x-full"
          )}
        >
          <CanvaPreview canvas={running} onOpenLink={openLink} />
        </div>
      )}
      {question}
    </div>
  )
}
