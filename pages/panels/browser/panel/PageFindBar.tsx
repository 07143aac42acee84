/*
 * Connects the shared FindBar to one page. Searches go out as commands, and results come back
 * through a subscription and are passed on as tagged events.
 */
import { useMemo } from "react"
import { browserModule } from "#shared/desktop/modules/index.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { onEvents } from "../../../base/rpc/index.ts"
import { FindBar, type FindBarHost } from "../../../parts/find-bar/index.ts"
import { useOskaModule, usePanel } from "../../dock/index.ts"

/** Finds text in the page of the tab. */
export function PageFindBar({ onClose }: { readonly onClose: () => void }) {
  const { id: instanceId } = usePanel()
  const { rpc } = useOskaModule(browserModule)
  const close = useSivoStableCallback(onClose)
  // The host keeps its identity while the tab stays the same. The stable close makes that
  // possible, since the parent passes a new onClose on each render.
  const host = useMemo((): FindBarHost => {
    const find = (text: string, isBackwards: boolean) =>
      void rpc.command("Find", { instanceId, text, isBackwards }).catch(() => {})
    return {
      find,
      subscribe(listener) {
        const stops = [
          onEvents(rpc.subscription("Found", { instanceId }), (found) =>
            listener({ _tag: "Found", ...found })
          ),
          // Somebody has pressed the keys again.
          onEvents(rpc.subscription("PanelRequests", { instanceId }), (request) => {
            // Other requests are ignored here, since BrowserPanel listens to the same stream and
            // answers them.
            if (request === "find") listener({ _tag: "Shown" })
          })
        ]
        // Both subscriptions stop before the last, empty search goes out, so no answer to it
        // reaches this listener.
        return () => {
          for (const stop of stops) stop()
          find("", false)
        }
      },
      close
    }
  }, [rpc, instanceId, close])
  return (
    <div className="shrink-0 border-b border-default">
      <FindBar host={host} />
    </div>
  )
}
