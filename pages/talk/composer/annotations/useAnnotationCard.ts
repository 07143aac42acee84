/*
 * Runs one card as a small state machine: closed, hovered while the pointer is near, or pinned
 * after a press. Opening from closed tells the other cards its id through openedPills, and each of
 * them that is mounted closes on hearing an id not its own. The caller must attach both returned
 * refs, to the pill and to the text field, because hover checks and focus moves read them.
 */
import { useEffect, useId, useRef, useState, type KeyboardEvent, type RefObject } from "react"
import { isComposing } from "../../../editors/rich-text/index.ts"
import { notifyAnnotationPillOpen, onAnnotationPillOpen } from "./openedPills.ts"

/** The pointer is still on a pill that was just closed. */
const HOVER_REOPEN_SUPPRESS_MS = 400
/** Long enough for the pointer to get from the pill to its card. */
const hoverCloseDelayMs = 150

export interface AnnotationCardOptions {
  readonly isDisabled: boolean
  readonly isEditable: boolean
}

export interface AnnotationCardControls {
  readonly cardId: string
  readonly isOpen: boolean
  readonly pill: RefObject<HTMLButtonElement | null>
  readonly field: RefObject<HTMLTextAreaElement | null>
  readonly press: () => void
  readonly hover: (isOver: boolean) => void
  readonly close: () => void
  /** For the keys pressed within the open card. */
  readonly handleKeyDown: (event: KeyboardEvent) => void
  /** The text field has just appeared. */
  readonly focusFieldIfPressed: () => void
}

/** When the card of a pill opens and closes: for a moment under the pointer, or until it is closed. */
export function useAnnotationCard(options: AnnotationCardOptions): AnnotationCardControls {
  const { isDisabled, isEditable } = options
  const cardId = useId()
  const pill = useRef<HTMLButtonElement>(null)
  const field = useRef<HTMLTextAreaElement>(null)
  const [state, setState] = useState<"closed" | "hovered" | "pinned">("closed")
  const suppressedUntil = useRef(0)
  const closing = useRef<ReturnType<typeof setTimeout>>(undefined)
  // The card hears its own announcement too, so it has to skip its own id or it would close while
  // opening.
  useEffect(() => onAnnotationPillOpen((id) => id !== cardId && setState("closed")), [cardId])
  useEffect(() => () => clearTimeout(closing.current), [])

  const open = (how: "hovered" | "pinned") => {
    clearTimeout(closing.current)
    if (state === "closed") notifyAnnotationPillOpen(cardId)
    // A hover cannot turn a pinned card back into a hovered one, which would let it close when the
    // pointer leaves.
    setState((now) => (now === "pinned" ? now : how))
  }
  const close = () => {
    // Read before the card goes away. Focus returns to the pill only if the field held it, so
    // closing does not pull focus from elsewhere.
    const hadFocus = field.current === document.activeElement
    suppressedUntil.current = performance.now() + HOVER_REOPEN_SUPPRESS_MS
    setState("closed")
    if (hadFocus) pill.current?.focus()
  }
  return {
    cardId,
    isOpen: state !== "closed" && !isDisabled,
    pill,
    field,
    close,
    press() {
      if (isDisabled) return
      // A second press closes a read-only card, while an editable one stays open and gets its
      // field focused again.
      if (state === "pinned" && !isEditable) {
        close()
        return
      }
      open("pinned")
      // On a first press the field may not be rendered yet and this does nothing;
      // focusFieldIfPressed then does it once the field appears.
      focusAtEnd(field.current)
    },
    hover(isOver) {
      if (!pill.current?.isConnected || state === "pinned") return
      if (isDisabled) setState("closed")
      else if (!isOver) {
        clearTimeout(closing.current)
        // Only a card that is still hovered closes when the timer fires. Open clears the timer as
        // well, so coming back within 150 ms keeps the card.
        closing.current = setTimeout(
          () => setState((now) => (now === "hovered" ? "closed" : now)),
          hoverCloseDelayMs
        )
      } else if (performance.now() >= suppressedUntil.current) open("hovered")
    },
    handleKeyDown(event) {
      const { key, shiftKey, altKey, ctrlKey, metaKey, nativeEvent } = event
      const hasModifier = shiftKey || altKey || ctrlKey || metaKey
      // Enter during composition confirms the input method's candidate, and Shift+Enter stays free
      // for a new line.
      const isDone = key === "Enter" && !hasModifier && !isComposing(nativeEvent)
      if (key !== "Escape" && !isDone) return
      event.preventDefault()
      event.stopPropagation()
      close()
    },
    focusFieldIfPressed() {
      if (state === "pinned") focusAtEnd(field.current)
    }
  }
}

function focusAtEnd(field: HTMLTextAreaElement | null): void {
  field?.focus()
  field?.setSelectionRange(field.value.length, field.value.length)
}
