import { flushSync } from "react-dom"
import { captureException } from "../../../base/telemetry/index.ts"
import { acquirePanelFocusLease, type PanelFocusLease } from "../focus/acquirePanelFocusLease.ts"
import { findLiveFocusTarget, neighboursOf } from "../focus/findLiveFocusTarget.ts"
import { focusPanelContent } from "../focus/focusPanelContent.ts"
import type { PanelContextValue } from "./PanelContext.ts"

type Context = Pick<PanelContextValue, "store" | "rootRef">

export interface PanelCloseOptions {
  /** Moves the focus on to a neighbour when the closing tab has it. */
  readonly focus?: boolean
  /** Asked for by the desktop shell, since a native view had the focus. */
  readonly isNativeRequest?: boolean
}

/** What a tab's content still does when it closes must not keep the tab for ever. */
const MAX_LEAVE_MS = 5000

/** Closes a tab once its content has left. Gives false for one that has gone or is on its way. */
export async function closePanelTabAndWait(
  { store, rootRef }: Context,
  tabId: string,
  { focus = false, isNativeRequest = false }: PanelCloseOptions = {}
): Promise<boolean> {
  const { state, closingTabIds } = store.getSnapshot()
  if (!state.tabs.has(tabId) || closingTabIds.has(tabId)) return false
  const lease =
    focus || isNativeRequest
      ? acquirePanelFocusLease(rootRef.current, tabId, isNativeRequest)
      : null
  store.setClosing(tabId, true)
  await leave(store.leaversOf(tabId))
  if (lease) restoreFocusAfterClose({ store, rootRef }, tabId, lease)
  flushSync(() => {
    store.closeTab(tabId)
    store.setClosing(tabId, false)
  })
  lease?.release()
  return true
}

/** Closes a tab now; its content leaves in its own time. */
export function closePanelTab({ store }: Context, tabId: string): void {
  if (!store.getSnapshot().state.tabs.has(tabId)) return
  void leave(store.leaversOf(tabId))
  store.closeTab(tabId)
}

function restoreFocusAfterClose(
  { store, rootRef }: Context,
  tabId: string,
  lease: PanelFocusLease
): void {
  if (!lease.canRestore()) return
  const { state, view, closingTabIds } = store.getSnapshot()
  if (!state.tabs.has(tabId)) return
  const neighbours = neighboursOf(state.root, tabId)
  const target = findLiveFocusTarget(state, view, neighbours, closingTabIds)
  if (target === undefined) return
  lease.release()
  flushSync(() => store.focusTab(target))
  focusPanelContent(rootRef.current, target)
}

async function leave(leavers: readonly (() => Promise<void>)[]): Promise<void> {
  if (leavers.length === 0) return
  const all = Promise.all(
    leavers.map((leave) => leave().catch((error: unknown) => captureException(error)))
  )
  let timer: ReturnType<typeof setTimeout> | undefined
  const tooLong = new Promise<void>((resolve) => {
    timer = setTimeout(resolve, MAX_LEAVE_MS)
  })
  await Promise.race([all, tooLong])
  clearTimeout(timer)
}
