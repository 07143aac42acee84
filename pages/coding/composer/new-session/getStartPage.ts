import { codeRoutes } from "../../../service/navigation/index.ts"

/** The page where a session was begun: of a project, of an agent, or the home. */
export function getStartPage(projectId: string | null, agentName: string | undefined): string {
  if (projectId !== null) return codeRoutes.project({ projectId })
  return agentName === undefined ? codeRoutes.home() : codeRoutes.agentHome({ agentName })
}
