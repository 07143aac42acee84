import {
  type ClipboardEvent,
  type ComponentProps,
  type RefObject,
  useEffect,
  useLayoutEffect,
  useRef
} from "react"
import type { InputKind } from "../model/draftHistory.ts"
import type { InputMirror } from "../PresentationTextEditing.ts"
import { isTextTool } from "../textTools.ts"
import { usePresentationTextEditing } from "../usePresentationTextEditing.ts"
import { toPlainText, toSlideText } from "./clipboardText.ts"
import { selectionOf, syncInput } from "./syncInput.ts"

/** The hidden field says what the open text says, and the text what is typed into the field. */
export function useTextField(onWritten: () => void) {
  const { session, editing } = usePresentationTextEditing()
  const fieldRef = useRef<HTMLTextAreaElement>(null)
  const mirrorRef = useRef<InputMirror | null>(null)
  const inputKind = useRef<InputKind>("typing")

  useLayoutEffect(() => {
    const field = fieldRef.current
    if (!session || !field) return
    const { activeElement } = document
    const isElsewhere = activeElement !== field && !isTextTool(activeElement)
    if (isElsewhere) field.focus({ preventScroll: true })
    if (inputKind.current !== "composition") syncInput(field, session)
    mirrorRef.current = session
  }, [session])

  useFollowedField(fieldRef, mirrorRef)

  const write = (): void => {
    const field = fieldRef.current
    if (!field) return
    const { anchor, focus } = selectionOf(field)
    const written = editing.write(field.value, anchor, focus, inputKind.current)
    if (!written) return
    if (inputKind.current !== "composition") {
      inputKind.current = "typing"
      if (written.text !== field.value) syncInput(field, written)
    }
    mirrorRef.current = written
    onWritten()
  }

  /** In the place of what is selected. */
  const type = (text: string): void => {
    const field = fieldRef.current
    if (!field) return
    inputKind.current = "isolated"
    field.setRangeText(text, field.selectionStart, field.selectionEnd, "end")
    write()
  }

  const copy = (event: ClipboardEvent): void => {
    const field = fieldRef.current
    const text = field?.value.slice(field.selectionStart, field.selectionEnd) ?? ""
    event.stopPropagation()
    if (toPlainText(text) === text) return
    event.preventDefault()
    event.clipboardData.setData("text/plain", toPlainText(text))
    if (event.type === "cut") type("")
  }

  return {
    fieldRef,
    type,
    handlers: {
      onInput: write,
      onCompositionStart: () => {
        inputKind.current = "composition"
      },
      onCompositionEnd: () => {
        // The last input comes before this, and some methods change the text once more.
        write()
        editing.endComposition()
        inputKind.current = "typing"
      },
      onPaste: (event) => {
        const pasted = event.clipboardData.getData("text/plain")
        const text = toSlideText(pasted)
        event.stopPropagation()
        if (text === pasted) return
        event.preventDefault()
        type(text)
      },
      onCopy: copy,
      onCut: copy,
      onBlur: ({ relatedTarget }) => {
        if (document.hasFocus() && !isTextTool(relatedTarget)) void editing.settle()
      }
    } satisfies ComponentProps<"textarea">
  }
}

/** What people do in the field reaches the open text, and it closes when they go elsewhere. */
function useFollowedField(
  fieldRef: RefObject<HTMLTextAreaElement | null>,
  mirrorRef: RefObject<InputMirror | null>
): void {
  const { session, editing } = usePresentationTextEditing()

  useEffect(() => {
    // React's own event also comes with a key press, before the field shows where that leads.
    const followSelection = (): void => {
      const field = fieldRef.current
      if (!field || document.activeElement !== field || !mirrorRef.current) return
      const { anchor, focus } = selectionOf(field)
      editing.selectFromInput(mirrorRef.current, anchor, focus)
    }
    document.addEventListener("selectionchange", followSelection)
    // Whoever types fast does so before the event above comes.
    document.addEventListener("keydown", followSelection, { capture: true })
    document.addEventListener("beforeinput", followSelection)
    return () => {
      document.removeEventListener("selectionchange", followSelection)
      document.removeEventListener("keydown", followSelection, { capture: true })
      document.removeEventListener("beforeinput", followSelection)
    }
  }, [editing, fieldRef, mirrorRef])

  const hasOpenText = session !== null
  useEffect(() => {
    if (!hasOpenText) return undefined
    // From the tools somebody may go elsewhere than back to the text.
    const followFocus = ({ target }: FocusEvent): void => {
      if (target !== fieldRef.current && !isTextTool(target)) void editing.settle()
    }
    document.addEventListener("focusin", followFocus)
    return () => document.removeEventListener("focusin", followFocus)
  }, [editing, fieldRef, hasOpenText])
}
