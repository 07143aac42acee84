/*
 * Finds the text that stands for a session in a list. The hook translates the fallback texts once
 * per translator, and the plain function takes them as an argument, so one hook call serves a
 * whole list of sessions.
 */
import { useMemo } from "react"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { isOptimisticSessionId } from "../../session-records/index.ts"

/** What is shown of a session that has no title. */
export interface SessionTitleFallbacks {
  readonly creating: string
  readonly untitled: string
  readonly untitledAgentSession: string
}

export function useSessionTitleFallbacks(): SessionTitleFallbacks {
  const t = useTranslations("Code")
  return useMemo(
    () => ({
      creating: t("project.sessions_list.title_fallback.creating"),
      untitled: t("project.sessions_list.title_fallback.untitled"),
      untitledAgentSession: t("project.sessions_list.title_fallback.untitled_agent_session")
    }),
    [t]
  )
}

export function getSessionTitle(
  { id, title, agentName, status }: Pick<CodeSession, "id" | "title" | "agentName" | "status">,
  { creating, untitled, untitledAgentSession }: SessionTitleFallbacks
): string {
  // An empty title counts as none.
  if (title) return title
  // Decided before the agent's name is looked at, so a session still being created says so even
  // when it has an agent.
  if (status === "created" || isOptimisticSessionId(id)) return creating
  return agentName ? untitledAgentSession : untitled
}
