import { useMemo, useState, type RefObject } from "react"
import {
  findScroller,
  IconMsgContent,
  SivoButton,
  SivoPopover,
  SivoPopoverAnchor,
  SivoPopoverContent
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SimplifiedAnnotationDraftForm } from "../../composer/index.ts"
import { getVisibleRangeBoundingRect } from "../geometry/rangeBoxes.ts"
import { SelectionBands } from "./SelectionBands.tsx"
import { useSelectedPassage, type SelectedPassage } from "./useSelectedPassage.ts"

interface ReviewCommentSelectionPopoverProps {
  /** Around all parts that can be commented on. */
  readonly frame: RefObject<HTMLElement | null>
  readonly rootSelector: string
  /** Keeps the comment for the next message. */
  readonly onAdd: (selected: SelectedPassage, comment: string) => void
  /** Sends it alone. */
  readonly onSend?: ((selected: SelectedPassage, comment: string) => void) | undefined
}

/** Offers a comment beside what is selected, and takes it. */
export function ReviewCommentSelectionPopover({
  frame,
  rootSelector,
  onAdd,
  onSend
}: ReviewCommentSelectionPopoverProps) {
  const selected = useSelectedPassage(frame, rootSelector)
  /** Writing moves the selection into the field. */
  const [commented, setCommented] = useState<SelectedPassage | null>(null)
  const shown = commented ?? selected
  return (
    shown && (
      <SelectionPopover
        key={commented ? "form" : "offer"}
        selected={shown}
        isWriting={commented !== null}
        onWrite={() => setCommented(shown)}
        onClose={() => setCommented(null)}
        onAdd={(comment) => {
          onAdd(shown, comment)
          setCommented(null)
        }}
        {...(onSend && {
          onSend(comment) {
            onSend(shown, comment)
            setCommented(null)
          }
        })}
      />
    )
  )
}

interface SelectionPopoverProps {
  readonly selected: SelectedPassage
  readonly isWriting: boolean
  readonly onWrite: () => void
  readonly onClose: () => void
  readonly onAdd: (comment: string) => void
  readonly onSend?: (comment: string) => void
}

function SelectionPopover({ selected, isWriting, ...actions }: SelectionPopoverProps) {
  const t = useTranslations("ChatUi.text_annotations")
  const { range, selectionRoot } = selected
  const anchor = useMemo(() => {
    // Where the passage has left the sight, its comment waits at the edge.
    const scroller = findScroller(selectionRoot)
    const getBoundingClientRect = () => {
      const { top, left, right, bottom } = getVisibleRangeBoundingRect(range, scroller)
      return new DOMRect(left, top, right - left, bottom - top)
    }
    return { current: { getBoundingClientRect } }
  }, [range, selectionRoot])
  return (
    <SivoPopover open onOpenChange={(isOpen) => !isOpen && actions.onClose()}>
      <SivoPopoverAnchor virtualRef={anchor} />
      {isWriting && <SelectionBands range={range} selectionRoot={selectionRoot} />}
      <SivoPopoverContent
        side="top"
        align="center"
        sideOffset={8}
        // The passage moves when the page scrolls or an answer above it grows.
        updatePositionStrategy="always"
        onOpenAutoFocus={(event) => event.preventDefault()}
        className="w-fit overflow-visible p-0 ring-0 shadow-none"
      >
        {isWriting ? (
          <SimplifiedAnnotationDraftForm
            onSubmit={actions.onAdd}
            onCancel={actions.onClose}
            {...(actions.onSend && { onSend: actions.onSend })}
          />
        ) : (
          <SivoButton
            variant="secondary"
            icon={IconMsgContent}
            // A press must not take the selection away before it is read.
            onPointerDown={(event) => event.preventDefault()}
            onClick={actions.onWrite}
          >
            {t("comment")}
          </SivoButton>
        )}
      </SivoPopoverContent>
    </SivoPopover>
  )
}
