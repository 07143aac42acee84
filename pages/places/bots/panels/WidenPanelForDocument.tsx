/*
 * Renders nothing, but on mount gives a document's tab the width for reading.
 */
import { useEffect, useEffectEvent } from "react"
import { usePanelActions, usePanelSnapshot } from "../../../panels/dock/index.ts"
import { BOT_DOCUMENT_PANEL_SIZE, documentPanelWidening } from "./documentPanelWidening.ts"

/** Once, when a document opens. Whoever resizes the panel afterwards decides. */
export function WidenPanelForDocument({ tabId }: { readonly tabId: string }) {
  const { resizeTabPane } = usePanelActions()
  const root = usePanelSnapshot(({ state }) => state.root)
  // Only whether there is a result matters here. Its ratio, 1 - 0.52 = 0.48, is the thread's
  // share, while resizeTabPane gets the panel's own 0.52.
  const widen = useEffectEvent(() => {
    if (documentPanelWidening(root, tabId)) resizeTabPane(tabId, "right", BOT_DOCUMENT_PANEL_SIZE)
  })
  useEffect(() => widen(), [])
  return null
}
