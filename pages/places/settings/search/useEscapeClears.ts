import { useEffect, type RefObject } from "react"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"

/** While a search field holds text, Escape in it empties the field and closes nothing around it. */
export function useEscapeClears(
  field: RefObject<HTMLInputElement | null>,
  isFilled: boolean,
  clear: () => void
): void {
  const clearNow = useSivoStableCallback(clear)
  useEffect(() => {
    if (!isFilled) return undefined
    const onKeyDown = (event: KeyboardEvent) => {
      if (event.code !== "Escape" || event.isComposing || event.target !== field.current) return
      event.preventDefault()
      event.stopImmediatePropagation()
      clearNow()
    }
    // The dialog hears keys on their way down, so only the window is early enough.
    window.addEventListener("keydown", onKeyDown, { capture: true })
    return () => window.removeEventListener("keydown", onKeyDown, { capture: true })
  }, [field, isFilled, clearNow])
}
