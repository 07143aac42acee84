/*
 * Opens a target beside the bot's thread and notes it among the recent items on the way. Threads
 * go to the opener that the caller passes in, while everything else becomes a tab of the dock.
 */
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useBotId } from "../../../bots/procedures/index.ts"
import { usePanelActions } from "../../../panels/dock/index.ts"
import { routineKey, toTabInput, type BotPanelTarget } from "./panelTargets.ts"
import { useRememberPanelItem } from "./recentItems.ts"

/** Opens whatever a panel offers, beside the bot's thread. Tells whether there was something to open. */
export function useOpenBotPanelTarget(
  onOpenThread: (threadId: string) => boolean
): (target: BotPanelTarget) => boolean {
  const { openTab } = usePanelActions()
  const remember = useRememberPanelItem(useBotId())
  return useSivoStableCallback((target) => {
    // Noted before it is opened, so it is remembered even if opening answers false. The agent and
    // the places are never noted.
    if (target.kind === "document") remember({ kind: "document", id: target.path })
    if (target.kind === "routine") remember({ kind: "routine", id: routineKey(target.routine) })
    if (target.kind === "thread") {
      remember({ kind: "thread", id: target.threadId })
      return onOpenThread(target.threadId)
    }
    const tab = toTabInput(target)
    return tab !== null && openTab(tab)
  })
}
