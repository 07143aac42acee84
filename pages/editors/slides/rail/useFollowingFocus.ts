import { type RefObject, useEffect, useLayoutEffect, useRef } from "react"
import { isFocusLost } from "../../../base/design-system/index.ts"

/** Keys that were for a slide of the list go on with the one that is shown, also when the first is gone. */
export function useFollowingFocus(list: RefObject<HTMLElement | null>, activeId: string): void {
  const lastActiveId = useRef(activeId)
  const lastFocused = useRef<Element | null>(null)

  useEffect(() => {
    const place = list.current
    const remember = ({ target }: FocusEvent): void => {
      lastFocused.current = target as Element
    }
    place?.addEventListener("focusin", remember)
    return () => place?.removeEventListener("focusin", remember)
  }, [list])

  useLayoutEffect(() => {
    if (activeId === lastActiveId.current) return
    lastActiveId.current = activeId
    const isGone = isFocusLost() && lastFocused.current?.isConnected === false
    if (isGone || list.current?.contains(document.activeElement)) {
      list.current?.querySelector<HTMLElement>("[aria-current]")?.focus()
    }
  }, [list, activeId])
}
