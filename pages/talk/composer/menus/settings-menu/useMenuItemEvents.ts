import { Direction } from "radix-ui"
import type { FocusEvent, KeyboardEvent, MouseEvent, PointerEvent, SyntheticEvent } from "react"
import { makeKeyboardNavigationHandler } from "../keys/makeKeyboardNavigationHandler.ts"
import type { Submenu } from "./submenus.ts"

/** "open": the menu without any submenu. */
export type MenuDisplay = "open" | Submenu

export interface MenuItemEventsOptions {
  readonly onActiveDisplayChange: (display: MenuDisplay) => void
  /** The item was chosen. */
  readonly onSelect: (event: SyntheticEvent<HTMLElement>) => void
  readonly onPrevious: (event: KeyboardEvent<HTMLElement>) => void
  readonly onNext: (event: KeyboardEvent<HTMLElement>) => void
  /** There is no room beside the menu: a submenu takes its place, and only when it is asked for. */
  readonly shouldUseDrawerSubmenu: boolean
}

export interface MenuItemEvents {
  readonly onPointerOver: (event: PointerEvent<HTMLElement>) => void
  readonly onFocus: (event: FocusEvent<HTMLElement>) => void
  readonly onClick: (event: MouseEvent<HTMLElement>) => void
  readonly onKeyDown: (event: KeyboardEvent<HTMLElement>) => void
}

/** Gives the handlers of a menu's items, by the submenu that an item has. */
export function useMenuItemEvents({
  onActiveDisplayChange,
  onSelect,
  onPrevious,
  onNext,
  shouldUseDrawerSubmenu
}: MenuItemEventsOptions): (submenu?: Submenu) => MenuItemEvents {
  const isRightToLeft = Direction.useDirection() === "rtl"
  return (submenu) => {
    const show = (): void => {
      if (!shouldUseDrawerSubmenu) onActiveDisplayChange(submenu ?? "open")
    }
    const choose = (event: SyntheticEvent<HTMLElement>): void => {
      if (submenu) event.preventDefault()
      if (submenu && shouldUseDrawerSubmenu) onActiveDisplayChange(submenu)
      else onSelect(event)
    }
    return {
      onPointerOver: show,
      onFocus: show,
      onClick: (event) => {
        // Beside the menu the submenu is open already.
        if (shouldUseDrawerSubmenu || !submenu) choose(event)
      },
      onKeyDown: makeKeyboardNavigationHandler({
        // Without this a press of Enter would also click.
        onEnter: (event) => {
          event.preventDefault()
          choose(event)
        },
        [isRightToLeft ? "onArrowLeft" : "onArrowRight"]: choose,
        onArrowUp: onPrevious,
        onArrowDown: onNext
      })
    }
  }
}
