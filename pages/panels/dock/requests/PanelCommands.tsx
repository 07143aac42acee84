/*
 * Renders nothing and only registers handlers for keys and for requests from the desktop shell.
 * Keybindings act on a group found through the last focus; shell requests carry an instance id,
 * which is resolved to a tab and then to its group. Both ways end in the same functions for
 * opening and switching tabs.
 */
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { useSivoHandleKeybinding } from "../../../base/keybindings/index.ts"
import { openNewTabInGroup, PANEL_NEW_TAB_KIND } from "../dock/newTab.ts"
import { usePanelContext } from "../dock/PanelContext.ts"
import {
  usePanelActions,
  usePanelInternalActions,
  usePanelState,
  usePanelVisibility
} from "../dock/panelHooks.ts"
import { findPanelGroup, findTabGroup } from "../layout/findInLayout.ts"
import type { PanelGroup } from "../layout/PanelLayoutNode.ts"
import {
  useModulePanelCloseRequests,
  useModulePanelNewTabRequests,
  useModulePanelSwitchTabRequests
} from "./desktopRequests.ts"
import { lookupPanelTab } from "./lookupPanelTab.ts"
import { useCloseTabCommand, useReopenClosedTabCommand } from "./tabCommands.ts"

/**
 * The dock's commands. They mean the group that had the focus last; keys that were pressed in a native
 * view come with the instance that it shows.
 */
export function PanelCommands() {
  const context = usePanelContext()
  const actions = usePanelActions()
  const { closeTabFromUser, focusTab } = usePanelInternalActions()
  const { root, lastFocusedGroupId } = usePanelState()
  const isVisible = usePanelVisibility() === "visible"
  // Null while the panels are hidden, which turns off the keybindings for new, next and previous
  // tab.
  const group =
    isVisible && lastFocusedGroupId !== null ? findPanelGroup(root, lastFocusedGroupId) : null

  // Wraps at both ends. With three tabs, a step on from the last gives 3 % 3 = 0, the first; a
  // step back from the first gives -1, which at() reads as the last.
  const switchTab = ({ tabIds, activeTabId }: PanelGroup, step: 1 | -1): void => {
    const place = tabIds.indexOf(activeTabId) + step
    focusTab(tabIds.at(place % tabIds.length)!)
  }
  // An instance that is missing, closing or open in more than one matching tab gives null, and the
  // request is dropped.
  const findTab = (instanceId: string) => {
    const found = lookupPanelTab(actions, instanceId)
    return found.status === "ok" ? found.tab : null
  }
  const findGroup = (instanceId: string) => {
    const tab = findTab(instanceId)
    return tab && findTabGroup(root, tab.id)
  }

  useCloseTabCommand(group?.activeTabId ?? null, context.rootRef)
  useReopenClosedTabCommand()
  useSivoHandleKeybinding({
    keybinding: appCommands.newTab,
    enabled: group !== null && context.registry.has(PANEL_NEW_TAB_KIND),
    handler: () => group && openNewTabInGroup(context, group.id)
  })
  useSivoHandleKeybinding({
    keybinding: appCommands.nextTab,
    enabled: group !== null,
    handler: () => group && switchTab(group, 1)
  })
  useSivoHandleKeybinding({
    keybinding: appCommands.previousTab,
    enabled: group !== null,
    handler: () => group && switchTab(group, -1)
  })
  // The requests from here on do not look at the focus or at visibility: the instance alone
  // decides the group.
  useModulePanelNewTabRequests((instanceId) => {
    const group = findGroup(instanceId)
    if (group) openNewTabInGroup(context, group.id)
  })
  useModulePanelSwitchTabRequests(({ instanceId, step }) => {
    const group = findGroup(instanceId)
    if (group) switchTab(group, step)
  })
  useModulePanelCloseRequests((instanceId) => {
    const tab = findTab(instanceId)
    if (tab) void closeTabFromUser(tab.id, true)
  })
  return null
}
