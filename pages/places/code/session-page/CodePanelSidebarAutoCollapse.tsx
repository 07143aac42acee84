import { useEffect, useRef, useSyncExternalStore } from "react"
import { useSivoAppShellLayout, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { getLocalStorage } from "../../../base/stored/index.ts"
import { usePanelVisibility } from "../../../panels/dock/index.ts"

/** From here on a window has room for the sidebar, a column of text and panels side by side. */
const roomyWindow = matchMedia("(min-width: 1400px)")

/** Set while the sidebar is away for the sake of panels, also over a restart. */
const MADE_ROOM_KEY = "sidebar-made-room"

let pageCount = 0

/**
 * Makes room for the panels beside a session when somebody opens them in a window that has none. The sidebar
 * comes back with the room, unless its user has decided otherwise meanwhile.
 */
export function CodePanelSidebarAutoCollapse(): null {
  const { isCollapsed, isMobile, setSidebarOpen } = useSivoAppShellLayout()
  const hasRoom = useSyncExternalStore(followRoom, () => roomyWindow.matches)
  // Over the page the sidebar takes no room.
  const isCrowded = usePanelVisibility() === "visible" && !hasRoom && !isMobile
  // Panels that stand there already have left the sidebar as its user wants it.
  const wasCrowded = useRef(isCrowded && !hasMadeRoom())

  const comeBack = useSivoStableCallback(() => {
    if (hasMadeRoom()) setSidebarOpen(true, { persistent: false })
    setMadeRoom(false)
  })
  const fit = useSivoStableCallback(() => {
    if (!isCrowded) comeBack()
    else if (!wasCrowded.current && !isCollapsed) {
      setMadeRoom(true)
      setSidebarOpen(false, { persistent: false })
    }
    wasCrowded.current = isCrowded
  })
  useEffect(() => {
    if (!isCollapsed && !isMobile && wasCrowded.current) setMadeRoom(false)
  }, [isCollapsed, isMobile])
  useEffect(fit, [isCrowded, fit])
  useEffect(() => {
    pageCount++
    return () => {
      pageCount--
      // The next session may have its panels open, too.
      queueMicrotask(() => {
        if (pageCount === 0) comeBack()
      })
    }
  }, [comeBack])
  return null
}

function followRoom(onChange: () => void): () => void {
  roomyWindow.addEventListener("change", onChange)
  return () => roomyWindow.removeEventListener("change", onChange)
}

const hasMadeRoom = (): boolean => getLocalStorage()?.getItem(MADE_ROOM_KEY) === "true"

function setMadeRoom(isAway: boolean): void {
  try {
    if (isAway) getLocalStorage()?.setItem(MADE_ROOM_KEY, "true")
    else getLocalStorage()?.removeItem(MADE_ROOM_KEY)
  } catch {
    // Without a store it stays away until somebody opens it.
  }
}
