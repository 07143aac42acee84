/*
 * Holds the state of the sidebar and shares it with everything inside. The open state and the
 * width start from what was stored, change through `setOpen` and `setWidth`, and are written back
 * unless a call says `persistent: false`. The width also goes to the wrapper as a CSS property,
 * from which descendants inherit it.
 */
import { useMemo, useRef, useState, type ComponentProps, type CSSProperties } from "react"
import { cn } from "../kit/cn.ts"
import { SivoSlide } from "../kit/SivoSlide.tsx"
import { useSivoDeviceType } from "../kit/useSivoDeviceType.ts"
import { useSivoStableCallback } from "../kit/useSivoStableCallback.ts"
import {
  SIDEBAR_MIN_OPEN_WIDTH_PROPERTY,
  SIDEBAR_REQUESTED_WIDTH_PROPERTY
} from "./readSidebarMinOpenWidth.ts"
import {
  SidebarContext,
  SidebarWidthContext,
  type SidebarCollapsible,
  type SivoSidebarState
} from "./SidebarContext.ts"
import { clampSidebarWidth, SIDEBAR_DEFAULT_WIDTH, SIDEBAR_MIN_WIDTH } from "./sidebarWidth.ts"
import {
  readStoredSidebarOpen,
  readStoredSidebarWidth,
  writeSidebarCookie,
  writeStoredSidebarWidth
} from "./storedSidebar.ts"
import "./sidebar.css"

export interface SidebarProviderProps extends Omit<ComponentProps<"div">, "ref"> {
  readonly collapsible?: SidebarCollapsible | undefined
  readonly open?: boolean | undefined
  /** Without it the provider keeps the open state itself. */
  readonly onOpenChange?: ((open: boolean) => void) | undefined
  /** Under this name the open state lasts beyond the page. */
  readonly cookieName?: string | undefined
  /** Under this name the width does. */
  readonly sidebarWidthCookieName?: string | undefined
}

/** Draws the grid of the window, with the sidebar in its first column and the rest in its second. */
export function Provider({
  collapsible = "offcanvas",
  open: givenOpen,
  onOpenChange,
  cookieName,
  sidebarWidthCookieName,
  className,
  style,
  children,
  ...elementProps
}: SidebarProviderProps) {
  const wrapper = useRef<HTMLDivElement>(null)
  const isMobile = useSivoDeviceType({ initializeWithValue: true }) !== "desktop"
  // `??` keeps a stored `false`; only a missing value falls back to open.
  const [ownOpen, setOwnOpen] = useState(() => readStoredSidebarOpen(cookieName) ?? true)
  const open = givenOpen ?? ownOpen
  const [openMobile, setOpenMobile] = useState(false)
  // Set while drawing, so React draws again before it shows anything. The panel is thus closed for
  // good when the window becomes wide, and does not reappear when it narrows again.
  if (openMobile && !isMobile) setOpenMobile(false)
  // `hasExplicitWidth` tells a chosen width from the default. Until there is one, the style leaves
  // out the requested width.
  const [{ width, hasExplicitWidth }, setWidthState] = useState(() => {
    const stored = readStoredSidebarWidth(sidebarWidthCookieName)
    return {
      width: clampSidebarWidth(stored ?? SIDEBAR_DEFAULT_WIDTH),
      hasExplicitWidth: stored !== null
    }
  })

  const setOpen = useSivoStableCallback<Parameters<SivoSidebarState["setOpen"]>, void>(
    (value, { persistent = true } = {}) => {
      // A function is resolved here because `onOpenChange` takes only a boolean.
      const next = typeof value === "function" ? value(open) : value
      const change = onOpenChange ?? setOwnOpen
      change(next)
      if (persistent && cookieName) writeSidebarCookie(cookieName, next)
    }
  )
  const setWidth = useSivoStableCallback<Parameters<SivoSidebarState["setWidth"]>, void>(
    (value, { persistent = true } = {}) => {
      const next = Math.round(clampSidebarWidth(value))
      setWidthState({ width: next, hasExplicitWidth: true })
      // Passing steps of a drag stop here, so they change the drawing but not what is stored.
      if (!persistent || !sidebarWidthCookieName) return
      writeSidebarCookie(sidebarWidthCookieName, next)
      writeStoredSidebarWidth(sidebarWidthCookieName, next)
    }
  )
  // The width is left out and has its own context. Otherwise each step of a drag would redraw
  // everything that reads the sidebar's state.
  const sidebar = useMemo<SivoSidebarState>(
    () => ({
      open,
      collapsible,
      isMobile,
      openMobile,
      setOpen,
      setOpenMobile,
      setWidth,
      // Toggles the panel or the column, whichever the device shows. The panel's state is never
      // stored.
      toggleSidebar: () =>
        isMobile ? setOpenMobile((isOpen) => !isOpen) : setOpen((isOpen) => !isOpen)
    }),
    [open, collapsible, isMobile, openMobile, setOpen, setWidth]
  )
  return (
    <SidebarContext value={sidebar}>
      <SidebarWidthContext value={width}>
        <div
          data-slot="sidebar-wrapper"
          data-state={open ? "expanded" : "collapsed"}
          data-collapsible={collapsible}
          data-mobile={isMobile ? "" : undefined}
          {...elementProps}
          ref={wrapper}
          className={cn("relative grid overflow-clip bg-desk", className)}
          style={
            {
              [SIDEBAR_MIN_OPEN_WIDTH_PROPERTY]: `${SIDEBAR_MIN_WIDTH}px`,
              ...(hasExplicitWidth && { [SIDEBAR_REQUESTED_WIDTH_PROPERTY]: `${width}px` }),
              ...style
            } as CSSProperties
          }
        >
          <SivoSlide root={wrapper} on={open} />
          {children}
        </div>
      </SidebarWidthContext>
    </SidebarContext>
  )
}
