/*
 * Slides a note by moving its grid row between 0fr and 1fr, which reaches the natural height of
 * the text without measuring it. While closed, the note stays in the page but can't be focused or
 * read out.
 */
import type { ReactNode } from "react"
import { cn, IconCircleInfo } from "../../base/design-system/index.ts"

export interface ShareNoteProps {
  readonly isOpen: boolean
  readonly children: ReactNode
}

/** Says what others can read by a link. It slides open and closed. */
export const ShareNote = ({ isOpen, children }: ShareNoteProps) => (
  <div
    inert={!isOpen}
    className={cn(
      "grid transition-[grid-template-rows,visibility] duration-slow",
      isOpen ? "grid-rows-[1fr]" : "invisible -mt-4 grid-rows-[0fr]"
    )}
  >
    <div className="overflow-hidden">
      <p className="flex gap-2 rounded-card-md bg-muted px-3 py-2.5 text-muted">
        <IconCircleInfo aria-hidden size={16} className="mt-px shrink-0" />
        {children}
      </p>
    </div>
  </div>
)
