import { useRef, useState } from "react"

export interface RenameInPlace {
  readonly isRenaming: boolean
  readonly start: () => void
  readonly stop: () => void
  /** For the menu that begins it: the field has the focus when the menu closes. */
  readonly onCloseAutoFocus: (event: Event) => void
}

/** A name that gives way to a field when its menu asks for another one. */
export function useRenameInPlace(): RenameInPlace {
  const [isRenaming, setIsRenaming] = useState(false)
  const keepsFocus = useRef(false)
  return {
    isRenaming,
    start: () => {
      keepsFocus.current = true
      setIsRenaming(true)
    },
    stop: () => setIsRenaming(false),
    onCloseAutoFocus: (event) => {
      if (keepsFocus.current) event.preventDefault()
      keepsFocus.current = false
    }
  }
}
