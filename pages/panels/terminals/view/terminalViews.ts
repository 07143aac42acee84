import type { PrefillRejection } from "#shared/desktop/modules/index.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"
import { TERMINAL_DISPOSE_GRACE_MS } from "./graceTimes.ts"
import type { TerminalPanel } from "./TerminalPanel.ts"
import type { TerminalView } from "./TerminalView.ts"

/** By the key of the tab. The owner is the session whose terminal it is. */
const terminalViews = new Map<string, { readonly view: TerminalView; readonly owner: string }>()

/** Of views that went before anybody saw it. */
const pendingPrefillRejections = new Map<
  string,
  { readonly owner: string; readonly rejection: PrefillRejection }
>()

keepForAccount({
  reset() {
    for (const { view } of terminalViews.values()) {
      view.interrupted = true
      clearTimeout(view.disposeTimer)
      void view.dispose()
    }
    terminalViews.clear()
    pendingPrefillRejections.clear()
  }
})

export interface TerminalAttachment {
  readonly key: string
  readonly owner: string
  readonly container: HTMLElement
  readonly panel: () => TerminalPanel
  readonly create: () => TerminalView
}

/** Shows a terminal in an element: the view that is there, or a new one. */
export function attachTerminalView({
  key,
  owner,
  container,
  panel,
  create
}: TerminalAttachment): TerminalView {
  const kept = terminalViews.get(key)
  const isKept = kept?.owner === owner && !kept.view.hasExited
  const view = isKept ? kept.view : create()
  clearTimeout(view.disposeTimer)
  view.disposeTimer = undefined
  view.activeMounts++
  container.append(view.host)
  const unseen = pendingPrefillRejections.get(key)
  pendingPrefillRejections.delete(key)
  if (unseen?.owner === owner) view.pendingPrefillRejection ??= unseen.rejection
  view.showIn(panel)
  if (isKept) view.client.keepOpen()
  else {
    terminalViews.set(key, { view, owner })
    void view.start()
  }
  return view
}

/** A view that nobody shows stays for a moment: its tab may come back. */
export function releaseTerminalView(key: string, view: TerminalView, container: HTMLElement): void {
  if (view.host.parentElement === container) view.host.remove()
  if (view.activeMounts === 0) return
  view.activeMounts--
  if (view.activeMounts > 0 || view.disposeTimer !== undefined) return
  view.disposeTimer = setTimeout(() => {
    view.disposeTimer = undefined
    const kept = terminalViews.get(key)
    if (kept?.view === view) {
      terminalViews.delete(key)
      const { pendingPrefillRejection: rejection, interrupted } = view
      if (rejection && !interrupted) {
        pendingPrefillRejections.set(key, { owner: kept.owner, rejection })
      }
    }
    void view.dispose()
  }, TERMINAL_DISPOSE_GRACE_MS)
}
