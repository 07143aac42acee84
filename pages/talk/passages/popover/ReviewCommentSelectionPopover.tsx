/*
 * Offers a button above the selected passage and puts a form in its place once it is pressed.
 * `useSelectedPassage` follows the live selection, while `commented` holds the passage being
 * written about until the comment is added, sent or given up. The outer component owns that state,
 * and the inner one draws it and reports back.
 */
import { useState, type RefObject } from "react"
import { IconMsgContent, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SimplifiedAnnotationDraftForm } from "../../composer/index.ts"
import { PassagePopover } from "./PassagePopover.tsx"
import { useSelectedPassage, type SelectedPassage } from "./useSelectedPassage.ts"

interface ReviewCommentSelectionPopoverProps {
  /** Around all parts that can be commented on. */
  readonly frame: RefObject<HTMLElement | null>
  /**
   * Matches each part that can hold a passage, such as `[data-part]`. A selection across two of
   * them gets no offer.
   */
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
  // The held passage goes first, or the form would lose its passage as soon as the field takes the
  // selection.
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
            // This calls the property of the outer component, not itself, because a shorthand
            // method does not bind its own name. Without that property the key is left out
            // altogether, so the form gets no `onSend`.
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
  /**
   * Gives up the writing. While only the button is shown nothing is held, so this changes nothing
   * and the offer stays as long as the selection does.
   */
  readonly onClose: () => void
  readonly onAdd: (comment: string) => void
  readonly onSend?: (comment: string) => void
}

function SelectionPopover({ selected, isWriting, ...actions }: SelectionPopoverProps) {
  const t = useTranslations("ChatUi.text_annotations")
  return (
    <PassagePopover selected={selected} isMarked={isWriting} onClose={actions.onClose}>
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
    </PassagePopover>
  )
}
