import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { makeTab, type PanelDropZone, type PanelOpenOptions } from "../layout/changeTabs.ts"
import {
  findPanelTab,
  type PanelState,
  type PanelTab,
  type PanelTabInput
} from "../layout/PanelState.ts"
import { reconcilePanelView, type PanelView } from "../layout/PanelView.ts"
import {
  reducePanelState,
  type PanelAction,
  type PanelPlacement,
  type PanelTabUpdate
} from "../layout/reducePanelState.ts"

export interface PanelSnapshot {
  readonly state: PanelState
  readonly view: PanelView
  /** Which new-tab page shows which collection. */
  readonly newTabFocus: { readonly tabId: string; readonly menuId: string } | null
  /** Tabs whose close has begun. Every action takes them as gone. */
  readonly closingTabIds: ReadonlySet<string>
  /** The last one to close comes last. */
  readonly closedTabs: readonly ClosedPanelTab[]
}

export interface ClosedPanelTab {
  readonly tab: PanelTabInput
  /** Where it stood. */
  readonly groupId: string
}

/** Settles once a tab's content has let go of what it holds outside the page. */
export type PanelLeaver = () => Promise<void>

export type PanelStore = ReturnType<typeof createPanelStore>

const MAX_CLOSED_TABS = 25

/** What one dock holds, and every change to it. Who asks checks first whether the change is wanted. */
export function createPanelStore({ state, view }: Pick<PanelSnapshot, "state" | "view">) {
  let snapshot: PanelSnapshot = {
    state,
    view,
    newTabFocus: null,
    closingTabIds: new Set(),
    closedTabs: []
  }
  const listeners = new Listeners()
  /** By tab, what its content still does before the tab may go. */
  const leavers = new Map<string, readonly PanelLeaver[]>()

  const change = (changes: Partial<PanelSnapshot>): void => {
    snapshot = { ...snapshot, ...changes }
    listeners.tell()
  }
  const leaversOf = (tabId: string): readonly PanelLeaver[] => leavers.get(tabId) ?? []
  const dispatch = (action: PanelAction): void => {
    const state = reducePanelState(snapshot.state, action)
    const view = reconcilePanelView(snapshot.view, state, action)
    if (state !== snapshot.state || view !== snapshot.view) change({ state, view })
  }

  return {
    getSnapshot: () => snapshot,
    subscribe: (listener: () => void) => {
      return listeners.subscribe(listener)
    },
    /** The same panels belong to another scope from now on. */
    goTo: (scopeId: string) => {
      const { state } = snapshot
      if (state.scopeId !== scopeId) change({ state: { ...state, scopeId } })
    },
    openTab: (input: PanelTabInput, placement: PanelPlacement, options?: PanelOpenOptions) => {
      dispatch({
        type: "open",
        input,
        placement,
        options,
        tabId: crypto.randomUUID(),
        ...newNodes()
      })
    },
    /** Gives the function that takes it back. */
    beforeClose: (tabId: string, leave: PanelLeaver) => {
      leavers.set(tabId, [...leaversOf(tabId), leave])
      return () => {
        const others = leaversOf(tabId).filter((other) => other !== leave)
        if (others.length > 0) leavers.set(tabId, others)
        else leavers.delete(tabId)
      }
    },
    leaversOf,
    focusTab: (tabId: string) => dispatch({ type: "focus", tabId }),
    closeTab: (tabId: string) => dispatch({ type: "close-tab", tabId }),
    moveTab: (
      tabId: string,
      targetGroupId: string,
      targetIndex: number,
      options?: PanelOpenOptions
    ) => {
      dispatch({ type: "move-tab", tabId, targetGroupId, targetIndex, options })
    },
    dropTab: (tabId: string, targetNodeId: string, zone: PanelDropZone) => {
      dispatch({ type: "drop-tab", tabId, targetNodeId, zone, ...newNodes() })
    },
    resizeSplit: (splitId: string, ratio: number) =>
      dispatch({ type: "resize-split", splitId, ratio }),
    updateTab: (tabId: string, update: PanelTabUpdate) =>
      dispatch({ type: "update-tab", tabId, update }),
    /** Gives the tab that now shows the input. */
    replaceTab: (tabId: string, input: PanelTabInput): string | null => {
      dispatch({ type: "replace", tabId, input })
      return findPanelTab(snapshot.state, input.kind, input.instanceId)?.id ?? null
    },
    setView: (view: PanelView) => change({ view }),
    rememberClosedTab: (tab: PanelTab, groupId: string) => {
      const { id: _, ...input } = makeTab(tab.id, tab)
      change({
        closedTabs: [...snapshot.closedTabs, { tab: input, groupId }].slice(-MAX_CLOSED_TABS)
      })
    },
    forgetClosedTab: (closed: ClosedPanelTab) => {
      change({ closedTabs: snapshot.closedTabs.filter((other) => other !== closed) })
    },
    focusNewTabCollection: (tabId: string, menuId: string) =>
      change({ newTabFocus: { tabId, menuId } }),
    setClosing: (tabId: string, isClosing: boolean) => {
      const closingTabIds = new Set(snapshot.closingTabIds)
      if (isClosing) closingTabIds.add(tabId)
      else closingTabIds.delete(tabId)
      change({ closingTabIds })
    }
  }
}

function newNodes() {
  return { groupId: crypto.randomUUID(), splitId: crypto.randomUUID() }
}
