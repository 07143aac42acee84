import { useEffect, useRef } from "react"
import { useSivoAppShellLayout, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { usePanelVisibility } from "../../../panels/dock/index.ts"

/** Makes room for the panels beside a session as soon as somebody opens them. */
export function CodePanelSidebarAutoCollapse(): null {
  const { setSidebarOpen } = useSivoAppShellLayout()
  const collapse = useSivoStableCallback(() => setSidebarOpen(false))
  const visibility = usePanelVisibility()
  // Those that stand there already have left the sidebar as its user wants it.
  const shown = useRef(visibility)
  useEffect(() => {
    if (visibility === "visible" && shown.current === "hidden") collapse()
    shown.current = visibility
  }, [visibility, collapse])
  return null
}
