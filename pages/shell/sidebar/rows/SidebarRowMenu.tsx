import { createContext, useContext, useEffect, useRef, type ReactNode } from "react"
import type { SivoKeybindingBoundary as BoundaryDefinition } from "#shared/desktop/keybindings/index.ts"
import {
  IconDots,
  SivoContextMenu,
  SivoContextMenuTrigger,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuTrigger
} from "../../../base/design-system/index.ts"
import { SivoKeybindingBoundary } from "../../../base/keybindings/index.ts"

/** What can be done with a row, by secondary click and by its button. */
export interface SidebarRowMenu {
  readonly items: ReactNode
  /** Keys that count while the menu is open. */
  readonly boundary: BoundaryDefinition | null
}

interface MenuProps {
  readonly menu: SidebarRowMenu
  /** Moves the focus elsewhere when the menu closes, if the default is prevented. */
  readonly onCloseAutoFocus?: ((event: Event) => void) | undefined
}

/** Opens at the pointer when the row is asked for its menu, by secondary click or by key. */
export function SidebarContextMenu({
  row,
  ...menuProps
}: MenuProps & { readonly row: { readonly current: HTMLElement | null } }) {
  const trigger = useRef<HTMLSpanElement>(null)
  useEffect(() => {
    const element = row.current
    // The row is there before its menu: a menu around it would have to be drawn with each row.
    const open = (event: MouseEvent): void => {
      event.preventDefault()
      trigger.current?.dispatchEvent(new MouseEvent(event.type, event))
    }
    element?.addEventListener("contextmenu", open)
    return () => element?.removeEventListener("contextmenu", open)
  }, [row])
  return (
    <SivoContextMenu>
      <SivoContextMenuTrigger ref={trigger} hidden />
      <SidebarRowMenuContent {...menuProps} />
    </SivoContextMenu>
  )
}

export function SidebarRowMenuContent({ menu: { items, boundary }, onCloseAutoFocus }: MenuProps) {
  const content = (
    <SivoDropdownMenuContent
      align="start"
      side="bottom"
      sideOffset={8}
      alignOffset={-4}
      collisionPadding={16}
      radius="xl"
      onCloseAutoFocus={onCloseAutoFocus}
      className="max-w-[70vw] min-w-56 text-start sm:max-w-80"
    >
      {items}
    </SivoDropdownMenuContent>
  )
  if (!boundary) return content
  return (
    <SivoKeybindingBoundary boundary={boundary} asChild>
      {content}
    </SivoKeybindingBoundary>
  )
}

const MenuButtonsContext = createContext(true)

/** Tells the rows inside whether they have a button for their menu. */
export function SidebarRowMenuButtons({
  isEnabled,
  children
}: {
  readonly isEnabled: boolean
  readonly children: ReactNode
}) {
  return <MenuButtonsContext value={isEnabled}>{children}</MenuButtonsContext>
}

/** Opens the row's menu. It shows while the pointer or the focus is on the row. */
export function SidebarRowMenuButton({
  label,
  ...menuProps
}: MenuProps & { readonly label: string }) {
  if (!useContext(MenuButtonsContext)) return null
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger aria-label={label} title={label} className={sidebarRowActionClasses}>
        <IconDots size={14} aria-hidden />
      </SivoDropdownMenuTrigger>
      <SidebarRowMenuContent {...menuProps} />
    </SivoDropdownMenu>
  )
}

/** A small button at the end of a row or heading. */
export const sidebarRowActionClasses =
  "grid size-5 shrink-0 place-items-center rounded-control text-muted hover:bg-state-hover hover:text-default data-[state=open]:bg-state-hover"
