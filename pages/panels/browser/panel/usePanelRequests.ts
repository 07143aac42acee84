/*
 * Subscribes to the requests for one tab and passes each to the callback it was given.
 */
import { useEffect } from "react"
import { browserModule, type BrowserPanelRequest } from "#shared/desktop/modules/index.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { onEvents } from "../../../base/rpc/index.ts"
import { useOskaModule, usePanel } from "../../dock/index.ts"

/** Hears what the page wants of its panel: keys that were pressed there. */
export function usePanelRequests(answer: (request: BrowserPanelRequest) => void): void {
  const { id: instanceId } = usePanel()
  const { rpc } = useOskaModule(browserModule)
  // Callers may pass a new function on each render. The stable wrapper keeps the subscription from
  // being torn down and opened again each time.
  const hear = useSivoStableCallback(answer)
  useEffect(
    () => onEvents(rpc.subscription("PanelRequests", { instanceId }), hear),
    [rpc, instanceId, hear]
  )
}
