/*
 * Answers tab requests that arrive over channels, one channel for each request name, for the host
 * id derived from a scope. Each hook subscribes through useTabRequests. Those that address an
 * existing tab first find it with lookupPanelTab and send any failed lookup back as the answer.
 * Refusals are therefore status values that the asker can read, not exceptions. Opening goes
 * through openScopedModulePanel and then treats the new tab like an existing one.
 */
import { useEffect } from "react"
import {
  hostIdOfOskaModuleScope,
  type OskaModuleScope,
  type TabAnswer,
  type TabRequest,
  type TabRequestName
} from "#shared/desktop/modules/index.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { usePanelContext } from "../dock/PanelContext.ts"
import { getPanelTabTitle } from "../dock/PanelContribution.ts"
import { usePanelActions, usePanelVisibility } from "../dock/panelHooks.ts"
import { groupsByTab } from "../layout/findInLayout.ts"
import type { PanelTab } from "../layout/PanelState.ts"
import type { ModulePanelEntry } from "../modules/modulePanels.tsx"
import { tabChannels } from "../modules/tabChannels.ts"
import { tabVisitKey } from "../stored/tabVisits.ts"
import { lookupPanelTab } from "./lookupPanelTab.ts"
import { openScopedModulePanel } from "./openScopedModulePanel.ts"

/** Lets the main process steer the panels of a scope: its agent, and the hosts of its modules. */
export function useScopedModulePanelRequests(
  scope: OskaModuleScope,
  modulePanels: readonly ModulePanelEntry[]
): void {
  useScopedModulePanelCloseRequests(scope)
  useScopedModulePanelOpenRequests(scope, modulePanels)
  useScopedModulePanelListRequests(scope)
  useScopedModulePanelFocusRequests(scope)
  useScopedModulePanelMoveRequests(scope)
  useScopedModulePanelSetWorkbenchRequests(scope)
}

const ok = { status: "ok" } as const

function useScopedModulePanelCloseRequests(scope: OskaModuleScope): void {
  const actions = usePanelActions()
  const { registry } = usePanelContext()
  useTabRequests("close", scope, async ({ instanceId, kind }) => {
    const found = lookupPanelTab(actions, instanceId, kind)
    if (found.status !== "ok") return found
    // Only an explicit false blocks the closing. A kind that is not in the registry, or that says
    // nothing about canClose, goes on to the next line.
    if (registry.get(found.tab.kind)?.canClose === false) return { status: "not_closable" }
    return (await actions.closeTabAndWait(found.tab.id)) ? ok : { status: "not_found" }
  })
}

function useScopedModulePanelOpenRequests(
  scope: OskaModuleScope,
  modulePanels: readonly ModulePanelEntry[]
): void {
  const actions = usePanelActions()
  useTabRequests("open", scope, async (request) => {
    const { moduleId, panelId, focus, input, placement } = request
    const panelActions = actions
    const opened = openScopedModulePanel({
      scope,
      moduleId,
      panelId,
      focus,
      modulePanels,
      panelActions
    })
    if (!opened) return { status: "unavailable" }
    const { instanceId } = opened
    // Opening gives an instance id, but updateTab and moveTab need the tab's own id, so the tab is
    // looked up once more, by the kind of its contribution.
    const found = lookupPanelTab(actions, instanceId, kindOf(modulePanels, moduleId, panelId))
    if (found.status !== "ok") return found
    // Input comes before placement, and the placement is tried even when the input was refused.
    // Nothing is rolled back: after "invalid_target" the tab opened above is still there.
    const takesInput = input === undefined || actions.updateTab(found.tab.id, { input })
    const isPlaced = !placement || actions.moveTab(found.tab.id, placement)
    return takesInput && isPlaced ? { ...ok, instanceId } : { status: "invalid_target" }
  })
}

function useScopedModulePanelListRequests(scope: OskaModuleScope): void {
  const actions = usePanelActions()
  const { registry, store } = usePanelContext()
  useTabRequests("list", scope, async () => {
    const { state, view } = store.getSnapshot()
    const groups = groupsByTab(state.root)
    // The snapshots and the tabs come from two calls and are matched by kind and instance, not by
    // tab id.
    const snapshots = new Map(actions.getSnapshots().tabs.map((tab) => [tabVisitKey(tab), tab]))
    const tabs = actions.getTabs().flatMap((tab) => {
      const snapshot = snapshots.get(tabVisitKey(tab))
      if (!snapshot || actions.isTabClosing(tab.id)) return []
      // The position counts within the tab's own group, closing tabs included. If b is closing in
      // a group of a, b and c, the answer lists a at 0 and c at 2. A tab without a group gets 0.
      const position = groups.get(tab.id)?.tabIds.indexOf(tab.id) ?? 0
      return [{ ...snapshot, title: getPanelTabTitle(tab, registry), position }]
    })
    return { ...ok, view: view.kind, tabs }
  })
}

function useScopedModulePanelFocusRequests(scope: OskaModuleScope): void {
  const actions = usePanelActions()
  useTabRequests("focus", scope, async ({ instanceId, kind }) =>
    withTab(lookupPanelTab(actions, instanceId, kind), ({ id }) => actions.focusTab(id))
  )
}

function useScopedModulePanelMoveRequests(scope: OskaModuleScope): void {
  const actions = usePanelActions()
  useTabRequests("move", scope, async ({ instanceId, kind, target }) =>
    withTab(lookupPanelTab(actions, instanceId, kind), ({ id }) => actions.moveTab(id, target))
  )
}

function useScopedModulePanelSetWorkbenchRequests(scope: OskaModuleScope): void {
  const { togglePanels } = usePanelActions()
  const isVisible = usePanelVisibility() === "visible"
  useTabRequests("setWorkbench", scope, async ({ visible }) => {
    // The panels can only be toggled, so the wish is compared with what is visible now. Asking
    // twice for the same state changes nothing the second time.
    if (visible !== isVisible) togglePanels()
    return ok
  })
}

/**
 * Shared by focus and move. The action runs only on a tab that was found, and its false becomes
 * "invalid_target".
 */
function withTab(
  found: ReturnType<typeof lookupPanelTab>,
  act: (tab: PanelTab) => boolean
): TabAnswer<"move"> {
  if (found.status !== "ok") return found
  return act(found.tab) ? ok : { status: "invalid_target" }
}

function kindOf(
  modulePanels: readonly ModulePanelEntry[],
  moduleId: string,
  panelId: string
): string | undefined {
  return modulePanels.find((panel) => panel.moduleId === moduleId && panel.panelId === panelId)
    ?.contribution.kind
}

/** The work surface has no session; its requests name the key of its scope in place of one. */
function useTabRequests<Name extends TabRequestName>(
  name: Name,
  scope: OskaModuleScope,
  answer: (request: TabRequest<Name>) => Promise<TabAnswer<Name>>
): void {
  // The answer is a new function on each render. The effect depends on hear in its place, so that
  // a render alone does not cause a new subscription.
  const hear = useSivoStableCallback(answer)
  const hostId = hostIdOfOskaModuleScope(scope)
  useEffect(() => {
    // The type of a channel picked by a generic name does not fit one listener type, hence the
    // cast. It switches off the check that the two match; what pairs them is that the name also
    // types the answer.
    const channel = tabChannels[name] as unknown as {
      subscribe: (hostId: string, listener: typeof hear) => () => void
    }
    // The channel's unsubscribe function becomes the effect's cleanup, so the old host is left
    // before a new one is heard.
    return channel.subscribe(hostId, hear)
  }, [name, hostId, hear])
}
