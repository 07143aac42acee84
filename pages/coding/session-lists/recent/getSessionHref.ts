import type { CodeSession } from "#shared/service/code/sessions.ts"
import { codeRoutes } from "../../../service/navigation/index.ts"

/** The path of a session's page. Those of a named agent are below it. */
export function getSessionHref({
  id,
  projectId,
  agentName
}: Pick<CodeSession, "id" | "projectId" | "agentName">): string {
  const path = codeRoutes.session({ projectId, sessionId: id })
  if (!agentName) return path
  return `${codeRoutes.agentHome({ agentName })}${path.slice(codeRoutes.home().length)}`
}
