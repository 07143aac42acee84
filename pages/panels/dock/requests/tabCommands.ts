/*
 * Binds the commands for closing and reopening panel tabs to the panel actions. Closing works
 * within one element and for one tab, while reopening has no boundary and can also be asked for by
 * the desktop side. Both hooks register on render and give nothing back.
 */
import type { RefObject } from "react"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import {
  useSivoHandleKeybinding,
  useSivoReportKeybindingRun
} from "../../../base/keybindings/index.ts"
import {
  useHasClosedPanelTab,
  usePanelActions,
  usePanelInternalActions,
  usePanelTabClosable
} from "../dock/panelHooks.ts"
import { useModulePanelReopenClosedTabRequests } from "./desktopRequests.ts"

/** The close command, while the focus is in the element. On a tab that stays it puts the panels away. */
export function useCloseTabCommand(
  tabId: string | null,
  boundaryRef: RefObject<HTMLElement | null>
): void {
  const isClosable = usePanelTabClosable(tabId)
  const { togglePanels } = usePanelActions()
  const { closeTabFromUser } = usePanelInternalActions()
  useSivoHandleKeybinding({
    keybinding: appCommands.closeTab,
    boundaryRef,
    enabled: tabId !== null,
    handler: () => {
      if (tabId !== null && isClosable) void closeTabFromUser(tabId)
      else togglePanels()
    }
  })
}

export function useReopenClosedTabCommand(): void {
  const enabled = useHasClosedPanelTab()
  const { reopenClosedTab, reopenClosedTabFromNative } = usePanelInternalActions()
  const reportRun = useSivoReportKeybindingRun()
  const keybinding = appCommands.reopenClosedTab
  useSivoHandleKeybinding({ keybinding, enabled, handler: () => void reopenClosedTab() })
  // Such a request does not pass through the keybinding handler above, so its run is reported
  // here, and only when a tab did reopen.
  useModulePanelReopenClosedTabRequests((instanceId) => {
    if (reopenClosedTabFromNative(instanceId)) reportRun(keybinding, "desktop")
  })
}
