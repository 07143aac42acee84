/*
 * Shows the passage behind an arrow in muted text. What doesn't fit on the line is cut off, and
 * the title holds it in full.
 */
import { IconArrowTurnRight2 } from "../../../base/design-system/index.ts"

/** What a comment is about, on one line. */
export function AnnotationSelectedText({ selectedText }: { readonly selectedText: string }) {
  return (
    <div className="flex min-w-0 items-center gap-1.5 text-ui-sm text-muted">
      <IconArrowTurnRight2 size={16} aria-hidden className="shrink-0" />
      <span title={selectedText} className="min-w-0 truncate">
        {selectedText}
      </span>
    </div>
  )
}
