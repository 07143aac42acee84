import { useRef } from "react"
import { NEW_KIVET_SELECTOR } from "./NewKivet.tsx"

/** Where the focus goes when the dialog closes. */
export function useReturnFromNewChonk(opener: Element | null, onDescribeToOska: () => void) {
  const isDescribing = useRef(false)
  const onDescribe = (): void => {
    isDescribing.current = true
    onDescribeToOska()
  }
  const onCloseAutoFocus = (event: Event): void => {
    if (isDescribing.current) {
      // It is where the chief listens by now.
      isDescribing.current = false
      event.preventDefault()
      return
    }
    const isThere = opener?.isConnected === true && opener !== document.body
    const target = isThere ? opener : document.querySelector(NEW_KIVET_SELECTOR)
    if (!(target instanceof HTMLElement)) return
    event.preventDefault()
    target.focus()
  }
  return { onDescribe, onCloseAutoFocus }
}
