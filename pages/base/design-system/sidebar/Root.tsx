/*
 * Draws the sidebar as a column beside the page, or on mobile as a panel over it with an area
 * behind that closes it on a click. What is shown comes from `openMobile` or `open`, depending on
 * the device. Hidden content becomes inert, and after the panel closes the focus is moved out of
 * it. The resize handle is there only for the column.
 */
import { Direction } from "radix-ui"
import { useEffect, type ComponentProps } from "react"
import { cn } from "../kit/cn.ts"
import { findPageField, returnFocus } from "../overlay/returnFocus.ts"
import { SIDEBAR_CONTAINER_ATTRIBUTE } from "./readSidebarMinOpenWidth.ts"
import { ResizeHandle } from "./ResizeHandle.tsx"
import { useSivoSidebar } from "./SidebarContext.ts"

/** The sidebar itself: a column beside the page, or in a narrow window a panel that slides over it. */
export function Root({ className, children, ...elementProps }: ComponentProps<"aside">) {
  const dir = Direction.useDirection()
  const { open, collapsible, isMobile, openMobile, setOpenMobile } = useSivoSidebar({
    required: true
  })
  const isShown = isMobile ? openMobile : open
  // With "icon" a collapsed sidebar stays partly in view, so its content must not become inert.
  const hasRail = !isMobile && collapsible === "icon"

  useEffect(() => {
    if (!openMobile) return undefined
    const close = (event: KeyboardEvent) => {
      // An Escape that something else has already handled leaves the panel open.
      if (event.key === "Escape" && !event.defaultPrevented) setOpenMobile(false)
    }
    document.addEventListener("keydown", close)
    return () => {
      document.removeEventListener("keydown", close)
      // Runs in the cleanup, and so after every way of closing. By then React has set `inert` on
      // the panel, which the function looks for; called before the state change, it would find
      // nothing.
      leaveWhatIsOutOfReach()
    }
  }, [openMobile, setOpenMobile])

  return (
    <aside
      data-sidebar="sidebar"
      data-state={isShown ? "expanded" : "collapsed"}
      data-collapsed={isShown ? undefined : collapsible}
      {...elementProps}
      className={cn(
        "group/sidebar relative col-start-1 row-start-1 min-h-0 min-w-0 [--sidebar-requested-width:inherit]",
        isMobile && "z-dock",
        className
      )}
    >
      {openMobile && (
        <div className="absolute inset-y-0 start-0 w-screen" onClick={() => setOpenMobile(false)} />
      )}
      <div
        {...{ [SIDEBAR_CONTAINER_ATTRIBUTE]: "" }}
        inert={!isShown && !hasRail}
        className={cn(
          "@container/sidebar absolute inset-y-0 end-0 flex w-(--sidebar-requested-width) min-w-(--sidebar-min-open-width) flex-col px-2 pb-2 [--sidebar-requested-width:inherit]",
          hasRail && "w-full min-w-0 overflow-x-clip",
          isMobile && [
            "bg-desk pt-2 transition-[translate,visibility] duration-slow",
            openMobile
              ? "translate-x-full rounded-se-card-md shadow-menu ring-1 ring-darker rtl:-translate-x-full"
              : "invisible"
          ]
        )}
      >
        {children}
      </div>
      {!isMobile && <ResizeHandle side={dir === "rtl" ? "right" : "left"} />}
    </aside>
  )
}

/** Whoever closes the panel with the focus in it goes on where the page is written on. */
function leaveWhatIsOutOfReach(): void {
  const focused = document.activeElement
  // Focus that is still within reach stays where it is, for example when the window became wide
  // and the open column took over.
  if (!(focused instanceof HTMLElement) || !focused.closest("[inert]")) return
  focused.blur()
  returnFocus([findPageField])
}
