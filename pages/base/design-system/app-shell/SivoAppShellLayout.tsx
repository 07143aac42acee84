import { Children, useMemo, type ReactNode } from "react"
import { cn } from "../kit/cn.ts"
import { createSlotLists } from "../kit/slots.ts"
import { Provider, type SidebarProviderProps } from "../sidebar/Provider.tsx"
import { Root } from "../sidebar/Root.tsx"
import { useSivoSidebar } from "../sidebar/SidebarContext.ts"
import { Content, Footer, Inset } from "../sidebar/SidebarParts.tsx"
import { AppShellLayoutContext } from "./AppShellContext.ts"

type SidebarProps = Pick<
  SidebarProviderProps,
  "collapsible" | "open" | "onOpenChange" | "cookieName" | "sidebarWidthCookieName"
>

export interface SivoAppShellLayoutProps extends SidebarProps {
  /**
   * The window's upper edge: an `AppShellSidebarHeaderRoot`, which stands over the sidebar, and what
   * stands over the page.
   */
  readonly titleBar?: ReactNode
  /** The sidebar's slots. Everything else is the page. */
  readonly children?: ReactNode
}

/** The window: a title bar and the sidebar on the desk, and the page lying on it. */
export function SivoAppShellLayout({
  titleBar,
  children,
  ...sidebarProps
}: SivoAppShellLayoutProps) {
  return (
    <Provider {...sidebarProps}>
      <Window titleBar={titleBar}>{children}</Window>
    </Provider>
  )
}

function Window({ titleBar, children }: Pick<SivoAppShellLayoutProps, "titleBar" | "children">) {
  const { open, collapsible, isMobile, setOpen, setOpenMobile, toggleSidebar } = useSivoSidebar({
    required: true
  })
  const layout = useMemo(
    () => ({
      isCollapsed: !isMobile && !open,
      collapsible,
      isMobile,
      setMobileSidebarOpen: setOpenMobile,
      setSidebarOpen: setOpen,
      toggleSidebar
    }),
    [open, collapsible, isMobile, setOpen, setOpenMobile, toggleSidebar]
  )
  const { tabs, content, footer, main } = createSlotLists(children, {
    tabs: SivoAppShellSidebarTabs,
    content: SivoAppShellSidebarContent,
    footer: SivoAppShellSidebarFooter
  })
  const isPageAlone = isMobile || (!open && collapsible === "offcanvas")
  return (
    <AppShellLayoutContext value={layout}>
      {titleBar && (
        <header className="absolute inset-x-0 top-0 z-sticky grid h-titlebar grid-cols-[minmax(min-content,var(--sidebar-drawn-width))_minmax(0,1fr)] items-center text-muted select-none [--sidebar-drawn-width:inherit]">
          {titleBar}
        </header>
      )}
      <Root className="mt-titlebar select-none">
        {Children.toArray(tabs)}
        <Content>{Children.toArray(content)}</Content>
        <Footer>{Children.toArray(footer)}</Footer>
      </Root>
      <Inset
        data-alone={isPageAlone ? "" : undefined}
        className={cn(
          "group/page isolate pt-titlebar",
          // The sheet of paper. It reaches beyond the window's end, so that none is missing there
          // while the page slides in.
          "before:absolute before:start-0 before:top-titlebar before:-z-10 before:h-full before:w-[200%]",
          "before:rounded-ss-card-md before:bg-default before:ring-1 before:ring-darker data-alone:before:rounded-ss-none"
        )}
      >
        <div className="@container/page relative flex min-h-0 flex-1 flex-col overflow-clip rounded-ss-card-md group-data-alone/page:rounded-ss-none">
          {Children.toArray(main)}
        </div>
      </Inset>
    </AppShellLayoutContext>
  )
}

export interface AppShellSlotProps {
  readonly children?: ReactNode
}

/** Above the part of the sidebar that scrolls. */
export function SivoAppShellSidebarTabs({ children }: AppShellSlotProps) {
  return children
}

export function SivoAppShellSidebarContent({ children }: AppShellSlotProps) {
  return children
}

export function SivoAppShellSidebarFooter({ children }: AppShellSlotProps) {
  return children
}
