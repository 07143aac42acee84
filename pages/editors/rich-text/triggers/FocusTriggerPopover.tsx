import { useEffect, type ReactNode } from "react"
import {
  SivoPopover,
  SivoPopoverAnchor,
  SivoPopoverContent
} from "../../../base/design-system/index.ts"
import type { TriggerEditor } from "./TriggerEditor.ts"

export interface FocusTriggerPopoverProps {
  readonly editor: TriggerEditor
  readonly isOpen: boolean
  /** Of the trigger character, at which the list stands. */
  readonly position: number
  /** False: the list stays as it is but is not seen, such as while nothing matches. */
  readonly isVisible?: boolean
  readonly placement?: "bottom-start" | "top-start"
  readonly label: string
  readonly className?: string
  /** The `id` of the option that the keys are on. */
  readonly activeOptionId?: string | undefined
  /** The user pressed outside. */
  readonly onClose: () => void
  readonly children: ReactNode
}

/** The frame of a list at a typed character. The focus stays in the text. */
export function FocusTriggerPopover({
  editor,
  isOpen,
  position,
  isVisible = true,
  placement = "bottom-start",
  label,
  className,
  activeOptionId,
  onClose,
  children
}: FocusTriggerPopoverProps) {
  const announced = isOpen && isVisible ? (activeOptionId ?? null) : null
  useEffect(() => {
    editor.setActiveOption(announced)
    return () => editor.setActiveOption(null)
  }, [editor, announced])
  const anchor = { getBoundingClientRect: () => placeOf(editor.view, position) }
  return (
    <SivoPopover open={isOpen} onOpenChange={(isStillOpen) => !isStillOpen && onClose()}>
      <SivoPopoverAnchor virtualRef={{ current: anchor }} />
      <SivoPopoverContent
        role="listbox"
        aria-label={label}
        side={placement === "bottom-start" ? "bottom" : "top"}
        hidden={!isVisible}
        className={className}
        onOpenAutoFocus={(event) => event.preventDefault()}
        onCloseAutoFocus={(event) => event.preventDefault()}
        onInteractOutside={(event) => {
          const { target } = event
          if (target instanceof Node && editor.view?.dom.contains(target)) event.preventDefault()
        }}
      >
        {children}
      </SivoPopoverContent>
    </SivoPopover>
  )
}

function placeOf(view: TriggerEditor["view"], position: number): DOMRect {
  if (!view || position > view.state.doc.content.size) return new DOMRect()
  const { left, top, bottom } = view.coordsAtPos(position)
  return new DOMRect(left, top, 0, bottom - top)
}
