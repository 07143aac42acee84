import { useRef, useState, type KeyboardEvent } from "react"

/** The arrow keys for either direction of writing. */
const openingKeys: ReadonlySet<string> = new Set(["Enter", " ", "ArrowRight", "ArrowLeft"])

/** For a submenu that would be in the way if it opened under the pointer: only a press opens it. */
export function useSubmenuOpenedOnPress(onClose: () => void) {
  const [isOpen, setIsOpen] = useState(false)
  const isAllowed = useRef(false)
  const allow = (isPress: boolean): void => {
    isAllowed.current = isPress
  }
  return {
    submenuProps: {
      open: isOpen,
      onOpenChange(opens: boolean): void {
        const mayOpen = isAllowed.current
        isAllowed.current = false
        if (opens && !mayOpen) return
        setIsOpen(opens)
        if (isOpen && !opens) onClose()
      }
    },
    triggerProps: {
      onPointerDown: () => allow(true),
      // Whoever only passes by with the arrow keys has pressed nothing.
      onKeyDown: ({ key }: KeyboardEvent) => allow(openingKeys.has(key))
    }
  }
}
