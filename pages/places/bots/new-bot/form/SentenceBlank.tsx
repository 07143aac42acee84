/*
 * Draws one blank of the sentence as an editable span whose text lives in the DOM while `value`
 * stays the master copy. Typing reports the span's text through `onChange`, and the new `value`
 * comes back to an effect that writes to the DOM where the two differ. Pasted line breaks are
 * flattened first, unless the blank is long.
 */
import { useLayoutEffect, useRef, type ClipboardEvent } from "react"
import { cn } from "../../../../base/design-system/index.ts"
import type { Blank } from "./Blank.ts"

/** Editable text, so that a long answer runs on with its sentence. */
export function SentenceBlank({ blank }: { readonly blank: Blank }) {
  const { blankId, label, value, placeholder, isRequired, isLong, errorId, onChange } = blank
  const element = useRef<HTMLSpanElement>(null)
  // It runs when `value` changes, before the browser paints. After typing the two texts are
  // already equal, so nothing is written; a value set from elsewhere replaces the text.
  useLayoutEffect(() => {
    // The caret stays where somebody types.
    if (element.current!.textContent !== value) element.current!.textContent = value
  }, [value])
  const onPaste = (event: ClipboardEvent): void => {
    const text = event.clipboardData.getData("text/plain")
    if (isLong || !/[\r\n]/.test(text)) return
    // "a\n b" goes in as "a b", and the insertion fires an input event, so `onInput` reports it
    // like typing.
    event.preventDefault()
    // Only so it can be undone by key.
    document.execCommand("insertText", false, text.replaceAll(/\s+/g, " "))
  }
  return (
    <span
      ref={element}
      role="textbox"
      tabIndex={0}
      contentEditable="plaintext-only"
      suppressContentEditableWarning
      spellCheck={blankId !== "name"}
      data-blank={blankId}
      data-placeholder={placeholder}
      aria-label={label}
      aria-placeholder={placeholder}
      aria-required={isRequired}
      aria-multiline={isLong}
      aria-invalid={errorId !== null}
      aria-describedby={errorId ?? undefined}
      onPaste={onPaste}
      onInput={({ currentTarget }) => {
        const text = currentTarget.textContent
        // An empty line would stand where the example is to show.
        if (text === "") currentTarget.replaceChildren()
        onChange(text)
      }}
      className={cn(
        "rounded-[3px] bg-(--chonk-100) box-decoration-clone px-1 py-0.5 wrap-anywhere text-(--chonk-900)",
        "cursor-text outline-offset-[-1px] outline-(--chonk-700) focus:outline-2",
        "empty:bg-transparent empty:inset-ring empty:inset-ring-(--chonk-300)",
        "empty:before:text-subtle empty:before:content-[attr(data-placeholder)]",
        "aria-invalid:bg-basic-red-subtle aria-invalid:text-danger",
        isLong && "whitespace-pre-wrap"
      )}
    />
  )
}
