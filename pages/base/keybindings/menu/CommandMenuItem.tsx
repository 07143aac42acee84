import { useRef, type ReactNode } from "react"
import type { SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import {
  SivoDropdownMenuItem,
  SivoDropdownMenuShortcut,
  type SivoDropdownMenuItemProps
} from "../../design-system/index.ts"
import { useSivoHandleKeybinding } from "../commandHooks.ts"
import { useSivoKeybindingLabel } from "../labels/labelHooks.ts"

export interface CommandMenuItemProps extends Pick<
  SivoDropdownMenuItemProps,
  "icon" | "isDestructive"
> {
  readonly command: SivoKeybinding
  readonly disabled?: boolean
  readonly onClick: () => void
  readonly children: ReactNode
}

/** An item of a menu that the command's keys click, too, while the menu is open. */
export function CommandMenuItem({
  command,
  disabled = false,
  onClick,
  children,
  ...look
}: CommandMenuItemProps) {
  const item = useRef<HTMLDivElement>(null)
  return (
    <SivoDropdownMenuItem {...look} ref={item} disabled={disabled} onClick={onClick}>
      {children}
      <MenuItemKey command={command} enabled={!disabled} onCommand={() => item.current?.click()} />
    </SivoDropdownMenuItem>
  )
}

export interface MenuItemKeyProps {
  readonly command: SivoKeybinding
  readonly enabled: boolean
  readonly onCommand: () => void
}

/** The command's keys at the end of an item. They work while it is there. */
export function MenuItemKey({ command, enabled, onCommand }: MenuItemKeyProps) {
  const { primary } = useSivoKeybindingLabel(command)
  useSivoHandleKeybinding({ keybinding: command, enabled, handler: onCommand })
  return primary !== null && <SivoDropdownMenuShortcut>{primary}</SivoDropdownMenuShortcut>
}
