/*
 * Reads from the dock which thread tab is in view, and turns its reference into the id of a
 * thread.
 */
import type { BotView } from "../../../bots/procedures/index.ts"
import { isPanelGroupVisible, listGroups, usePanelSnapshot } from "../../../panels/dock/index.ts"
import { BOT_PANEL_KIND } from "../panels/panelTargets.ts"
import { findThread } from "./findThread.ts"

/** The thread that its reader has beside the bot's own. Null where there is none. */
export function useActiveBotThreadId(bot: BotView): string | null {
  const reference = usePanelSnapshot(({ state, view }) => {
    const tabs = listGroups(state.root).flatMap((group) => {
      const tab = state.tabs.get(group.activeTabId)
      return tab?.kind === BOT_PANEL_KIND.thread && isPanelGroupVisible(view, group.id)
        ? [{ tab, isActive: group.id === state.lastFocusedGroupId }]
        : []
    })
    // The group last focused wins, otherwise the first that shows a thread.
    return (tabs.find(({ isActive }) => isActive) ?? tabs[0])?.tab.instanceId ?? null
  })
  if (bot.kind !== "ready" || reference === null) return reference
  // The reference may be a handle. One that matches no thread is returned as it is.
  return findThread(bot.state, reference)?.id ?? reference
}
