import { createContext, useContext, useMemo, type ReactNode } from "react"
import type { PanelDockMenu } from "./PanelDockMenu.ts"

export interface PanelDockConfig {
  readonly menus: readonly PanelDockMenu[]
  /** Opens a web address where the page wants it. */
  readonly openAddress: (url: string) => void
}

const PanelDockConfigContext = createContext<PanelDockConfig>({
  menus: [],
  openAddress: (url) => void window.open(url, "_blank", "noopener")
})

export interface PanelDockMenusProps extends PanelDockConfig {
  readonly children?: ReactNode
}

/** Gives the dock inside what the page offers. */
export function PanelDockMenus({ menus, openAddress, children }: PanelDockMenusProps) {
  const config = useMemo(() => ({ menus, openAddress }), [menus, openAddress])
  return <PanelDockConfigContext value={config}>{children}</PanelDockConfigContext>
}

export function usePanelDockConfig(): PanelDockConfig {
  return useContext(PanelDockConfigContext)
}

/** Whether the page has such a collection, with something in it. */
export function usePanelCollectionHasItems(menuId: string): boolean {
  return usePanelDockConfig().menus.some(({ id, items }) => id === menuId && items.length > 0)
}
