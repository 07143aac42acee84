/*
 * Turns pointer events over a drawn slide into calls on the text editing: a press opens a text or
 * places the caret, a drag extends the selection, and a click without a drag goes on to
 * `selectClicked`. The four handlers share one ref, which a press on a text fills and the click
 * empties, so they count on the order press, move, release, click.
 */
import { type MouseEvent, type PointerEvent, type RefObject, useRef } from "react"
import { hitTestLayouts, type TextHit } from "../../../slides-presenter/index.ts"
import type { PresentationTextEditing } from "../PresentationTextEditing.ts"
import { isTextTool } from "../textTools.ts"
import { selectTo } from "./besideOpenText.ts"
import type { DrawnText } from "./drawnTexts.ts"
import { selectClicked } from "./openTextAt.ts"
import { type DrawnSlide, isOverText, textAtPointer } from "./textAtPointer.ts"

export interface TextPressesOptions {
  readonly editing: PresentationTextEditing
  readonly drawn: DrawnSlide
  readonly openTextRef: RefObject<DrawnText | null>
  /** A press has led into a text. */
  readonly onPress: () => void
}

/** Presses on texts: they open one, move its caret and select in it. What they don't take is meant for elements. */
export function useTextPresses({ editing, drawn, openTextRef, onPress }: TextPressesOptions) {
  const drag = useRef<{ readonly origin: TextHit<DrawnText>; hasMoved: boolean } | null>(null)

  const press = (event: PointerEvent): void => {
    if (event.button !== 0) return
    const hit = textAtPointer(drawn, openTextRef.current, event)
    if (!hit) {
      void editing.settle()
      return
    }
    event.preventDefault()
    // The field takes the focus from anybody else.
    if (isTextTool(document.activeElement)) (document.activeElement as HTMLElement).blur()
    event.currentTarget.setPointerCapture(event.pointerId)
    drag.current = { origin: hit, hasMoved: false }
    const { slide } = drawn
    const { session } = editing
    const { layout, offset, affinity } = hit
    // The open text is hit-tested as the very object in the ref, so identity tells it from the
    // other texts. Shift keeps the session's anchor there; without it both ends land on the same
    // offset.
    if (session && layout === openTextRef.current) {
      editing.moveCaret(event.shiftKey ? session.anchor : offset, offset, affinity)
    } else if (!event.shiftKey || !selectTo({ editing, slide }, layout.paragraph, offset)) {
      editing.begin(slide, layout.paragraph, offset)
    }
    onPress()
  }

  const move = (event: PointerEvent<HTMLElement>): void => {
    const { session } = editing
    if (event.buttons === 0) {
      event.currentTarget.style.cursor = isOverText(drawn, event) ? "text" : ""
      return
    }
    if (!drag.current || !session || !openTextRef.current) return
    // Only the open text is tested, so a drag selects within it and not into its neighbours.
    const hit = hitTestLayouts([openTextRef.current], event.clientX, event.clientY)
    if (!hit) return
    // Stays true once set: a drag from offset 5 to 8 and back to 5 still brings the caret back,
    // and its click selects nothing more.
    if (hit.offset !== drag.current.origin.offset) drag.current.hasMoved = true
    if (drag.current.hasMoved) editing.moveCaret(session.anchor, hit.offset, hit.affinity)
  }

  const release = (event: PointerEvent): void => {
    if (drag.current) event.stopPropagation()
  }

  /** Comes after the release, and knows how many there were in a row. */
  const click = (event: MouseEvent): void => {
    const pressed = drag.current
    drag.current = null
    if (pressed && !pressed.hasMoved) selectClicked(editing, pressed.origin.affinity, event.detail)
  }

  return { press, move, release, click }
}
