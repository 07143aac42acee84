import { createContext, useContext } from "react"

export interface SetOptions {
  /** False for what shall not be there again after a restart, such as a drag that still goes on. */
  readonly persistent?: boolean | undefined
}

/** What a closed sidebar leaves: nothing, or the icons of its rows. */
export type SidebarCollapsible = "offcanvas" | "icon"

export interface SivoSidebarState {
  readonly open: boolean
  readonly collapsible: SidebarCollapsible
  /** Whether the window is too narrow for a sidebar beside the page. It then opens over the page. */
  readonly isMobile: boolean
  readonly openMobile: boolean
  readonly setOpen: (open: boolean | ((open: boolean) => boolean), options?: SetOptions) => void
  readonly setOpenMobile: (open: boolean) => void
  readonly setWidth: (width: number, options?: SetOptions) => void
  /** Opens or closes it in whichever form the window has room for. */
  readonly toggleSidebar: () => void
}

export const SidebarContext = createContext<SivoSidebarState | null>(null)
/** Apart from the rest: a drag changes it at every pixel, and only the handle has to know. */
export const SidebarWidthContext = createContext(0)

export function useSivoSidebar(options: { readonly required: true }): SivoSidebarState
export function useSivoSidebar(options: { readonly required: boolean }): SivoSidebarState | null
export function useSivoSidebar({
  required
}: {
  readonly required: boolean
}): SivoSidebarState | null {
  const sidebar = useContext(SidebarContext)
  if (required && !sidebar) throw new Error("useSivoSidebar must be used within a Sidebar Provider")
  return sidebar
}
