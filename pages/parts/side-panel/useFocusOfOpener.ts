import { useEffect } from "react"
import { isFocusLost } from "../../base/design-system/index.ts"

/** Keys go back to where a panel was opened, unless they are somewhere else by now. */
export function useFocusOfOpener(): void {
  useEffect(() => {
    const opener = document.activeElement
    return () => {
      if (isFocusLost() && opener instanceof HTMLElement) opener.focus({ preventScroll: true })
    }
  }, [])
}
