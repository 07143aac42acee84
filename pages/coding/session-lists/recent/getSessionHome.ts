import type { CodeSession } from "#shared/service/code/sessions.ts"
import { codeRoutes } from "../../../service/navigation/index.ts"

/** The page that a session belongs to, with the others: of its named agent, or else of its project. */
export const getSessionHome = ({
  projectId,
  agentName
}: Pick<CodeSession, "projectId" | "agentName">): string =>
  agentName ? codeRoutes.agentHome({ agentName }) : codeRoutes.project({ projectId })
