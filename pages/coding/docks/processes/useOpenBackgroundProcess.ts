import { useCallback } from "react"
import { usePanelActions } from "../../../panels/dock/index.ts"
import { BACKGROUND_PROCESSES_PANEL_KIND, instanceOfProcess } from "./backgroundProcessTabs.tsx"
import type { BackgroundProcess } from "./ProcessState.tsx"

/** Shows what a process prints, in the tab that it has already or in a new one. */
export function useOpenBackgroundProcess(): (
  process: Pick<BackgroundProcess, "processId" | "command">
) => boolean {
  const { openTab } = usePanelActions()
  return useCallback(
    ({ processId, command }) => {
      const [title = ""] = command.trim().split("\n", 1)
      const instanceId = instanceOfProcess(processId)
      return openTab({ kind: BACKGROUND_PROCESSES_PANEL_KIND, instanceId, title })
    },
    [openTab]
  )
}
