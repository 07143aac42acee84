import { createContext } from "react"
import { useRequiredContext } from "../kit/useRequiredContext.ts"
import type { SidebarCollapsible, SivoSidebarState } from "../sidebar/SidebarContext.ts"

export interface SivoAppShellLayoutState {
  readonly isCollapsed: boolean
  /** What a collapsed sidebar leaves: nothing, or the icons of its rows. */
  readonly collapsible: SidebarCollapsible
  /** Whether the sidebar opens over the page, for want of room beside it. */
  readonly isMobile: boolean
  readonly setMobileSidebarOpen: SivoSidebarState["setOpenMobile"]
  readonly setSidebarOpen: SivoSidebarState["setOpen"]
  readonly toggleSidebar: () => void
}

export const AppShellLayoutContext = createContext<SivoAppShellLayoutState | null>(null)

export function useSivoAppShellLayout(): SivoAppShellLayoutState {
  return useRequiredContext(
    AppShellLayoutContext,
    "useAppShellLayout must be used within AppShellLayout."
  )
}
