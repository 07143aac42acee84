import { useEffect, useRef, useState, type KeyboardEvent, type ReactNode } from "react"
import {
  findFocusable,
  findPlaceAfterKey,
  runsRightToLeft,
  SivoPopover,
  SivoPopoverAnchor,
  SivoPopoverContent
} from "../../base/design-system/index.ts"
import { placeOfSelection, useIsPointerDown, type ShownEditor } from "./selectionPlace.ts"

export interface SelectionToolbarProps {
  readonly editor: ShownEditor
  readonly label: string
  /** There is something that the tools could change. */
  readonly hasTarget: boolean
  readonly hasFocus: boolean
  readonly className?: string
  /** A menu that opens out of the toolbar takes the focus along, and says so. */
  readonly children: (onMenuOpenChange: (isOpen: boolean) => void) => ReactNode
}

/**
 * Stands above selected text while that, or the toolbar itself, has the focus. A tab leads into it, the arrows
 * through it, and Escape back to the text.
 */
export function SelectionToolbar({
  editor,
  label,
  hasTarget,
  hasFocus,
  className,
  children
}: SelectionToolbarProps) {
  const isPressed = useIsPointerDown(editor)
  const [isInUse, setIsInUse] = useState(false)
  const isOpen = hasTarget && !isPressed && (hasFocus || isInUse)
  const toolbar = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const text = editor.view?.dom
    if (!isOpen || !text) return undefined
    const enter = (event: globalThis.KeyboardEvent) => {
      // In a list or a table the editor has used the key up.
      if (event.key !== "Tab" || event.shiftKey || event.defaultPrevented) return
      event.preventDefault()
      findFocusable(toolbar.current, "button")[0]?.focus()
    }
    text.addEventListener("keydown", enter)
    return () => text.removeEventListener("keydown", enter)
  }, [editor, isOpen])

  const followKeys = (event: KeyboardEvent<HTMLDivElement>) => {
    const buttons = findFocusable(event.currentTarget, "button")
    const from = buttons.findIndex((button) => button === event.target)
    // Fields and menus that open out of the toolbar have keys of their own.
    if (from < 0) return
    if (event.key === "Escape") {
      event.stopPropagation()
      editor.view?.focus()
    }
    if (event.key !== "ArrowLeft" && event.key !== "ArrowRight") return
    const isRightToLeft = runsRightToLeft(event.currentTarget)
    const walk = { from, count: buttons.length, isRightToLeft, isRing: true }
    const to = findPlaceAfterKey(event.key, walk)
    if (to !== null) buttons[to]?.focus()
  }

  const anchor = {
    getBoundingClientRect: () => placeOfSelection(editor),
    // The toolbar goes along when the text is scrolled.
    contextElement: editor.view?.dom
  }
  return (
    <SivoPopover open={isOpen}>
      <SivoPopoverAnchor virtualRef={{ current: anchor }} />
      <SivoPopoverContent
        ref={toolbar}
        role="toolbar"
        aria-label={label}
        side="top"
        sideOffset={8}
        className={className}
        onOpenAutoFocus={(event) => event.preventDefault()}
        onCloseAutoFocus={(event) => event.preventDefault()}
        onFocus={() => setIsInUse(true)}
        onBlur={() => setIsInUse(false)}
        onKeyDown={followKeys}
      >
        {children(setIsInUse)}
      </SivoPopoverContent>
    </SivoPopover>
  )
}
