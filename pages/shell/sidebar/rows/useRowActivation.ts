import type { MouseEvent } from "react"
import { useSivoSidebar } from "../../../base/design-system/index.ts"
import { useWindowRefocusClickGuard } from "./useWindowRefocusClickGuard.ts"

export interface SidebarRowExpansion {
  readonly isOpen: boolean
  /** The trigger is missing when the row opens as a side effect. */
  readonly onOpenChange: (isOpen: boolean, trigger?: "row") => void
  /** A click on the active row then opens and closes instead of leading anywhere. */
  readonly togglesOnActiveRowClick?: boolean
}

export interface SidebarRowSelection {
  /** With a key held that asks for a new window. */
  readonly isModifiedClick: boolean
}

export interface RowActivation {
  /** Null for a row that only opens and closes what is below it. */
  readonly href: string | null
  readonly isActive?: boolean | undefined
  readonly expansion?: SidebarRowExpansion | undefined
  readonly onSelect?: ((selection: SidebarRowSelection) => void) | undefined
  readonly onDoubleClick?: (() => void) | undefined
}

/** What a click on a row does, besides following its link. */
export function useRowActivation(row: RowActivation): (event: MouseEvent) => void {
  const { href, isActive, expansion, onSelect, onDoubleClick } = row
  const sidebar = useSivoSidebar({ required: false })
  const isAwaitingFirstClick = useWindowRefocusClickGuard(onDoubleClick !== undefined)

  const activate = (isModifiedClick: boolean): void => {
    if (expansion && href === null) expansion.onOpenChange(!expansion.isOpen, "row")
    onSelect?.({ isModifiedClick })
    if (href !== null && sidebar?.isMobile) sidebar.setOpenMobile(false)
  }

  return (event) => {
    if (onDoubleClick && event.detail > 1 && !isAwaitingFirstClick()) {
      // The first click has done its part already.
      event.preventDefault()
      return
    }
    const isModifiedClick = event.metaKey || event.ctrlKey || event.shiftKey || event.altKey
    if (expansion?.togglesOnActiveRowClick && !isModifiedClick) {
      if (isActive) {
        event.preventDefault()
        expansion.onOpenChange(!expansion.isOpen, "row")
        return
      }
      expansion.onOpenChange(true)
    }
    activate(isModifiedClick)
  }
}
