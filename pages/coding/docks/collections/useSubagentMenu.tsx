/*
 * Turns the session's subagents into a menu of the dock, where choosing one goes to that agent's
 * session. Those that run or wait are active and decide the badge, the count and the menu's place;
 * the rest are just listed.
 */
import { useMemo } from "react"
import { IconBot } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { PanelDockMenu } from "../../../panels/dock/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { useSessionSubagents } from "../../session/index.ts"
import { STEP_COLLECTION_MENU_IDS } from "./stepCollections.ts"

/** The agents that the session's own agent has started. Each has a session of its own. */
export function useSubagentMenu(projectId: string, sessionId: string): PanelDockMenu {
  const t = useTranslations("Code.session.subagents")
  const subagents = useSessionSubagents(sessionId)
  const { push } = useAppNavigationActions()
  return useMemo(() => {
    const active = subagents.filter(({ status }) => status === "running" || status === "waiting")
    // One that waits goes before those that run, wherever it stands: running, running, waiting
    // gives the badge "waiting" and a count of 3. With none active, `active[0]` is undefined and
    // there is no badge.
    const urgent = active.find(({ status }) => status === "waiting") ?? active[0]
    return {
      id: STEP_COLLECTION_MENU_IDS.subagents,
      label: t("label"),
      icon: <IconBot size={16} />,
      badge: urgent && {
        kind: urgent.status === "waiting" ? "waiting" : "running",
        status: t(`status.${urgent.status}`)
      },
      count: active.length,
      presence: active.length > 0 ? "dock" : subagents.length > 0 ? "overflow" : "none",
      items: subagents.map(({ id, name, status }) => ({
        key: id,
        title: name,
        status: t(`status.${status}`),
        isFinished: status === "idle" || status === "failed",
        onSelect: () => push(codeRoutes.session({ projectId, sessionId: id }))
      }))
    }
  }, [t, subagents, push, projectId])
}
