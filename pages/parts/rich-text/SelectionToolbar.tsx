import { useState, type ReactNode } from "react"
import {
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

/** Stands above selected text while that, or the toolbar itself, has the focus. */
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
  const anchor = { getBoundingClientRect: () => placeOfSelection(editor) }
  return (
    <SivoPopover open={hasTarget && !isPressed && (hasFocus || isInUse)}>
      <SivoPopoverAnchor virtualRef={{ current: anchor }} />
      <SivoPopoverContent
        role="toolbar"
        aria-label={label}
        side="top"
        sideOffset={8}
        className={className}
        onOpenAutoFocus={(event) => event.preventDefault()}
        onCloseAutoFocus={(event) => event.preventDefault()}
        onFocus={() => setIsInUse(true)}
        onBlur={() => setIsInUse(false)}
      >
        {children(setIsInUse)}
      </SivoPopoverContent>
    </SivoPopover>
  )
}
