/*
 * Connects the floating find bar to find commands and events over IPC. The bar can go in two ways:
 * a Hidden event arrives, or the bar closes itself and tells the other side. Both end in onClose.
 */
import { useMemo } from "react"
import { useSivoStableCallback } from "../../base/design-system/index.ts"
import { ipc, onEvents } from "../../base/rpc/index.ts"
import { FloatingFindBar, type FindBarHost } from "../../parts/find-bar/index.ts"

/** Finds text in what the window shows. */
export function OpenFindBar({ onClose }: { readonly onClose: () => void }) {
  const close = useSivoStableCallback(onClose)
  const host = useMemo(
    (): FindBarHost => ({
      subscribe: (listener) =>
        onEvents(ipc.subscription("findBar.events"), (event) => {
          const { _tag: what } = event
          listener(event)
          // After the listener, so the bar hears of Hidden before it is taken away.
          if (what === "Hidden") close()
        }),
      find: (text, isBackwards) =>
        void ipc.command("findBar.find", { text, isBackwards }).catch(() => {}),
      close() {
        void ipc.command("findBar.close").catch(() => {})
        // What is typed next is for the page again.
        close()
      }
    }),
    [close]
  )
  return <FloatingFindBar host={host} />
}
