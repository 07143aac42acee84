/*
 * Centres a short message, with an optional smaller detail and room below it for whatever the
 * caller adds.
 */
import type { ReactNode } from "react"

interface CenteredNoteProps {
  readonly testId?: string
  readonly text: string
  /**
   * Null and undefined leave the line out, while an empty string would draw an empty one.
   */
  readonly detail?: string | null
  readonly children?: ReactNode
}

/** Stands where a thread would. */
export const CenteredNote = ({ testId, text, detail, children }: CenteredNoteProps) => (
  <div
    data-testid={testId}
    className="mx-auto flex max-w-100 flex-1 flex-col items-center justify-center gap-3 px-4 text-center text-ui-sm"
  >
    <p className="wrap-anywhere">{text}</p>
    {detail != null && <p className="text-ui-xs wrap-anywhere text-subtle">{detail}</p>}
    {children}
  </div>
)
