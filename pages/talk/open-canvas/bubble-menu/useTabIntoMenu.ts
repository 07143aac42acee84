import { useEffect, useRef, type KeyboardEvent } from "react"
import { findTabStops, useSivoStableCallback } from "../../../base/design-system/index.ts"

/** For Tab a menu stands right behind its text, wherever it lies on the page. */
export function useTabIntoMenu(text: HTMLElement | undefined, onEnter: () => void) {
  const menuRef = useRef<HTMLDivElement>(null)
  const origin = useRef<HTMLElement>(null)
  const enter = useSivoStableCallback((event: globalThis.KeyboardEvent) => {
    const [button] = findTabStops(menuRef.current, "button")
    if (!button || event.key !== "Tab" || event.shiftKey || event.defaultPrevented) return
    event.preventDefault()
    origin.current = event.target as HTMLElement
    onEnter()
    button.focus()
  })
  useEffect(() => {
    text?.addEventListener("keydown", enter)
    return () => text?.removeEventListener("keydown", enter)
  }, [text, enter])

  const leave = () => origin.current?.focus({ preventScroll: true })
  const followTab = (event: KeyboardEvent<HTMLElement>) => {
    if (event.key !== "Tab") return
    const buttons = findTabStops(event.currentTarget, "button")
    if (event.target !== buttons.at(event.shiftKey ? 0 : -1)) return
    // The popover would begin again with its first button.
    event.stopPropagation()
    // Without Shift the browser goes on from there.
    leave()
    if (event.shiftKey) event.preventDefault()
  }
  return { menuRef, leave, followTab }
}
