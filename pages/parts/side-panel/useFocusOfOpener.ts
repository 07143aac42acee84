import { useEffect } from "react"

/** Keys go back to where a panel was opened, unless they are somewhere else by now. */
export function useFocusOfOpener(): void {
  useEffect(() => {
    const opener = document.activeElement
    return () => {
      const isNowhere = document.activeElement === document.body
      if (isNowhere && opener instanceof HTMLElement) opener.focus({ preventScroll: true })
    }
  }, [])
}
