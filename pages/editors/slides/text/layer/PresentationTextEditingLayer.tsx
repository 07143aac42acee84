/*
 * Ties the drawn slide to a hidden textarea while a text is open. After each render the layout
 * effect reads the open text from the drawing, keeps it in a ref for the key and pointer handlers,
 * draws the caret and moves the field to it. Keys go on to pressTextKey, pointer events to the
 * handlers of useTextPresses.
 */
import { useLayoutEffect, useRef } from "react"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import type { MountedSlide } from "../../../slides-presenter/index.ts"
import { useOpenDeck } from "../../session/DeckSessionContext.ts"
import { usePresentationTextEditing } from "../usePresentationTextEditing.ts"
import { drawCaret } from "./drawCaret.ts"
import { type DrawnText, openDrawingOf, readOpenText } from "./drawnTexts.ts"
import { pressTextKey } from "./pressTextKey.ts"
import { useTextField } from "./useTextField.ts"
import { useTextPresses } from "./useTextPresses.ts"

interface PresentationTextEditingLayerProps {
  readonly slide: SlideState
  /** Null until the slide is drawn. */
  readonly mounted: MountedSlide | null
}

/**
 * Lies over the slide. What is typed goes into a hidden field, so that keyboard, input methods and clipboard do
 * what they do everywhere; text, caret and selection are those of the slide.
 */
export function PresentationTextEditingLayer({
  slide,
  mounted
}: PresentationTextEditingLayerProps) {
  const t = useTranslations("Slides")
  const { session: deck } = useOpenDeck()
  const { session, preview, editing } = usePresentationTextEditing()
  const openTextRef = useRef<DrawnText | null>(null)
  const columnRef = useRef<number | null>(null)
  // Up and down aim for a kept x position. Once it is dropped, the next of them measures anew from
  // where the caret then stands.
  const forgetColumn = (): void => {
    columnRef.current = null
  }
  const { fieldRef, type, handlers } = useTextField(forgetColumn)

  const open = openDrawingOf(mounted, { session, preview })
  // Without a dependency list this runs after each render, and the cleanup takes the old caret
  // away before the next is drawn. As a layout effect it is done before the browser paints.
  useLayoutEffect(() => {
    // The ref keeps its last text here, so whoever reads it has to check `open` as well, as
    // moveByLine does.
    if (!mounted || !open) return undefined
    const text = readOpenText(mounted, slide, open)
    openTextRef.current = text
    if (!text) return undefined
    const { place, remove } = drawCaret(text, open.session)
    const field = fieldRef.current
    const frame = field?.offsetParent?.getBoundingClientRect()
    if (place && frame && field) {
      // Both boxes are measured in the window, so the difference is the place inside the offset
      // parent: a caret at 340 in a frame that begins at 300 gives 40px.
      field.style.translate = `${place.left - frame.left}px ${place.top - frame.top}px`
      field.style.height = `${place.height}px`
    }
    return remove
  })

  const openId = session?.paragraph.target.elementId
  const { press, move, release, click } = useTextPresses({
    editing,
    drawn: { slide, mounted, openId, open },
    openTextRef,
    onPress() {
      forgetColumn()
      fieldRef.current?.focus({ preventScroll: true })
    }
  })

  return (
    <div
      className="absolute inset-0 overflow-hidden"
      onPointerDown={press}
      onPointerMove={move}
      onPointerUp={release}
      onClick={click}
    >
      {session && (
        <textarea
          ref={fieldRef}
          aria-label={t("text")}
          dir="auto"
          spellCheck={false}
          // While the slide is being drawn, the field's own keys lead to where a line begins and ends.
          wrap="off"
          className="pointer-events-none absolute start-0 top-0 w-px resize-none overflow-hidden border-0 p-0 text-base opacity-0 outline-none"
          {...handlers}
          onKeyDown={(event) => {
            const openText = openTextRef.current
            pressTextKey(event, { deck, editing, slide, mounted, open, openText, columnRef, type })
          }}
        />
      )}
    </div>
  )
}
