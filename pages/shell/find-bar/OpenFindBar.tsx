import { useLayoutEffect, useMemo, useState } from "react"
import { useSivoStableCallback } from "../../base/design-system/index.ts"
import { ipc, onEvents } from "../../base/rpc/index.ts"
import { FindBar, type FindBarHost } from "../../parts/find-bar/index.ts"

/** Over the window's content, in the corner where the eye is least. */
export function OpenFindBar({ onClose }: { readonly onClose: () => void }) {
  const close = useSivoStableCallback(onClose)
  // Before the bar's own field takes it.
  const [opener] = useState(() => document.activeElement)
  const host = useMemo(
    (): FindBarHost => ({
      subscribe: (listener) =>
        onEvents(ipc.subscription("findBar.events"), (event) => {
          const { _tag: what } = event
          listener(event)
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
  useLayoutEffect(
    () => () => {
      if (opener instanceof HTMLElement) opener.focus({ preventScroll: true })
    },
    [opener]
  )
  return (
    <div
      data-desktop-shell-unsearched
      className="fixed end-3 top-12 z-menu w-84 max-w-[calc(100vw-1.5rem)] rounded-card-md bg-overlay shadow-menu ring-1 ring-darker"
    >
      <FindBar host={host} />
    </div>
  )
}
