import { useEffect, type RefObject } from "react"

/** Focuses the input one frame after it has mounted, with the caret after its last character. */
export function useInputAutofocusHandler(
  inputRef: RefObject<HTMLInputElement | null>,
  autoFocus: boolean | undefined
): void {
  useEffect(() => {
    if (!inputRef.current || !autoFocus) return undefined
    const frame = requestAnimationFrame(() => {
      const input = inputRef.current
      if (!input) return
      input.focus()
      // Inputs for numbers and e-mail addresses have no selection, and throw when given one.
      if (input.selectionStart !== null) {
        input.setSelectionRange(input.value.length, input.value.length)
      }
    })
    return () => cancelAnimationFrame(frame)
  }, [inputRef, autoFocus])
}
