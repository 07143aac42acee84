import { createContext, useContext, type ReactNode } from "react"

/** How round the corners of a menu are. Its rows and its submenus follow. */
export type MenuRadius = "lg" | "xl"

const MenuRadiusContext = createContext<MenuRadius>("lg")

export interface MenuRadiusProviderProps {
  readonly radius: MenuRadius
  readonly children?: ReactNode
}

export function MenuRadiusProvider({ radius, children }: MenuRadiusProviderProps) {
  return <MenuRadiusContext value={radius}>{children}</MenuRadiusContext>
}

export function useMenuRadius(): MenuRadius {
  return useContext(MenuRadiusContext)
}
