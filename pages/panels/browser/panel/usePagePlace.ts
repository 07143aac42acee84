/*
 * Reports where the page belongs on the screen. While the panel is visible and has a page, each
 * place that followPlace measures goes out as a SetLayout command, and the cleanup sends a last
 * one that hides the page.
 */
import { useEffect, useRef, type RefObject } from "react"
import { browserModule, type BrowserLayout } from "#shared/desktop/modules/index.ts"
import { followPlace } from "../../../parts/web-apps/index.ts"
import { useOskaModule, usePanel } from "../../dock/index.ts"

const nowhere: BrowserLayout = {
  bounds: { x: 0, y: 0, width: 0, height: 0 },
  cornerRadii: [],
  visible: false
}

/** Keeps the page over the element that gets the ref, while that can be seen. */
export function usePagePlace(hasPage: boolean): RefObject<HTMLDivElement | null> {
  const { id: instanceId, visible } = usePanel()
  const { rpc } = useOskaModule(browserModule)
  const placeRef = useRef<HTMLDivElement>(null)
  const isShown = visible && hasPage
  useEffect(() => {
    const place = placeRef.current
    if (!place || !isShown) return undefined
    // Remembers the last layout sent, so that hiding can repeat its bounds. If nothing was
    // measured yet, the zero bounds go out.
    let layout = nowhere
    const tell = (next: BrowserLayout): void => {
      layout = next
      rpc.command("SetLayout", { instanceId, layout }).catch(() => {})
    }
    const stop = followPlace(
      place,
      ({ cornerRadii, ...bounds }) => tell({ bounds, cornerRadii, visible: true }),
      // Into another pane.
      { jumps: true }
    )
    return () => {
      // Following stops first, so that no later measurement can show the page again after it was
      // hidden.
      stop()
      tell({ ...layout, visible: false })
    }
  }, [rpc, instanceId, isShown])
  return placeRef
}
