/*
 * Turns the background processes in the session's state into a menu of the dock. Badge and count
 * speak only of those that run, while the list holds the finished ones as well. The ids in
 * `stoppingIds` mark rows whose process is being stopped, and choosing a row opens its process.
 */
import { useMemo } from "react"
import { IconConsole } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { PanelDockMenu } from "../../../panels/dock/index.ts"
import { useCodeSession } from "../../session/index.ts"
import { ProcessState, type BackgroundProcess } from "../processes/ProcessState.tsx"
import { useStoppingBackgroundProcessIds } from "../processes/stopBackgroundProcess.ts"
import { useOpenBackgroundProcess } from "../processes/useOpenBackgroundProcess.ts"
import { STEP_COLLECTION_MENU_IDS } from "./stepCollections.ts"

/**
 * One shared array: a fresh `[]` for each render without a state would make the memo below run
 * every time.
 */
const noProcesses: readonly BackgroundProcess[] = []

/** The commands that go on beside the conversation, and those that did. */
export function useBackgroundProcessMenu(): PanelDockMenu {
  const t = useTranslations("Code.session.background_processes")
  const processes = useCodeSession().state?.backgroundProcesses ?? noProcesses
  const stoppingIds = useStoppingBackgroundProcessIds()
  const open = useOpenBackgroundProcess()
  return useMemo(() => {
    // Of three processes one may run: the count is 1, the badge shows and the menu stands in the
    // dock. Once that one ends, count and badge go and the menu moves to the overflow. With no
    // processes its presence is "none".
    const running = processes.filter(({ status }) => status === "running").length
    return {
      id: STEP_COLLECTION_MENU_IDS.background_processes,
      label: t("label"),
      icon: <IconConsole size={16} />,
      badge:
        running > 0
          ? { kind: "running", status: t("running_count", { count: running }) }
          : undefined,
      count: running,
      presence: running > 0 ? "dock" : processes.length > 0 ? "overflow" : "none",
      // The newest first.
      items: processes.toReversed().map((process) => ({
        key: process.processId,
        title: process.command,
        tooltip: process.command,
        detail: <ProcessState process={process} isStopping={stoppingIds.has(process.processId)} />,
        isFinished: process.status !== "running",
        onSelect: () => open(process)
      }))
    }
  }, [t, processes, stoppingIds, open])
}
