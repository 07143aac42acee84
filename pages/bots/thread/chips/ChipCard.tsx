/*
 * Draws the popover for chips in the composer and in sent messages alike. A quote has its passage
 * above the line that names its source, while a document or a file has that line alone. The caller
 * decides what can be done: onOpen turns the source into a button, and children stand beside it.
 */
import type { ReactNode } from "react"
import { SivoPopoverContent } from "../../../base/design-system/index.ts"
import type { ThreadCopy } from "../words/useThreadCopy.ts"
import type { ChipSource } from "./ChipSource.ts"
import { sourceLabel } from "./chipWords.ts"

interface ChipCardProps {
  readonly chip: ChipSource
  readonly speakerName: string
  readonly copy: ThreadCopy
  /** Shows where the passage or the document is. */
  readonly onOpen?: (() => void) | null
  /**
   * Controls for the chip, if any. Their presence also decides whether the popover takes the
   * focus.
   */
  readonly children?: ReactNode
}

/** All that a chip stands for. */
export function ChipCard({ chip, speakerName, copy, onOpen, children }: ChipCardProps) {
  const source =
    chip.kind === "quote"
      ? sourceLabel(chip.note, speakerName, copy)
      : chip.kind === "document"
        ? chip.path
        : chip.name
  // Without children the focus is kept from moving into the popover when it opens. With them it
  // moves as usual, so that the keyboard reaches the controls.
  return (
    <SivoPopoverContent
      side="top"
      className="w-80 max-w-[calc(100vw-32px)] [--settle-from:2px]"
      onOpenAutoFocus={(event) => children === undefined && event.preventDefault()}
    >
      {chip.kind === "quote" && (
        <blockquote
          dir="auto"
          className="mb-2 max-h-48 overflow-y-auto border-s-2 border-default ps-3 wrap-anywhere whitespace-pre-wrap text-muted"
        >
          {chip.note.passage}
        </blockquote>
      )}
      <div className="flex items-center gap-2">
        <span className="min-w-0 flex-1 text-ui-xs text-subtle">
          {onOpen ? (
            <SourceButton label={copy.chip.show(source)} onClick={onOpen}>
              {source}
            </SourceButton>
          ) : (
            <bdi className="wrap-anywhere">{source}</bdi>
          )}
        </span>
        {children}
      </div>
    </SivoPopoverContent>
  )
}

interface SourceButtonProps {
  readonly label: string
  readonly onClick: () => void
  readonly children: ReactNode
}

/**
 * The label replaces the visible text for screen readers, so they hear what the button does and
 * not just a path that may be cut off.
 */
const SourceButton = ({ label, onClick, children }: SourceButtonProps) => (
  <button
    type="button"
    aria-label={label}
    onClick={onClick}
    className="max-w-full truncate underline underline-offset-2 hover:text-default"
  >
    {children}
  </button>
)
