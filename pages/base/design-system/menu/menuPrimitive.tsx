import { ContextMenu, DropdownMenu } from "radix-ui"
import { createContext, useContext, type ReactNode } from "react"

/** The two kinds of menu: opened at the pointer by a secondary click, or from a trigger. */
export type MenuPrimitive = "context" | "dropdown"

const MenuPrimitiveContext = createContext<MenuPrimitive>("dropdown")

export interface MenuPrimitiveProviderProps {
  readonly primitive: MenuPrimitive
  readonly children?: ReactNode
}

export function MenuPrimitiveProvider({ primitive, children }: MenuPrimitiveProviderProps) {
  return <MenuPrimitiveContext value={primitive}>{children}</MenuPrimitiveContext>
}

/** The kind of the menu around this place. */
export function useMenuPrimitive(): MenuPrimitive {
  return useContext(MenuPrimitiveContext)
}

type SharedParts = Pick<
  typeof DropdownMenu,
  "CheckboxItem" | "Group" | "Item" | "ItemIndicator" | "RadioItem" | "SubContent" | "SubTrigger"
>

const partsOf: Readonly<Record<MenuPrimitive, SharedParts>> = {
  context: ContextMenu,
  dropdown: DropdownMenu
}

/** The parts that are the same in both kinds but work only with the primitive around them. */
export function useMenuParts(): SharedParts {
  return partsOf[useMenuPrimitive()]
}
