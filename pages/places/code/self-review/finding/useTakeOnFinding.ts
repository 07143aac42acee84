import type { SporleFinding } from "#shared/desktop/self-review/findings.ts"
import { findProjectInCache } from "../../../../coding/projects/index.ts"
import { useAuthenticatedSession } from "../../../../service/account/index.ts"
import { useCodeTRPCClient } from "../../../../service/code-procedures/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../../service/navigation/index.ts"
import { queryClient } from "../../../../service/query/index.ts"
import { composerDrafts, draftNewSession } from "../../../../talk/composer/index.ts"
import { fixSessionPrompt } from "./fixSessionPrompt.ts"

/** Leads to the composer of the finding's project, with what an agent could do about it. The user sends it. */
export function useTakeOnFinding(): (finding: SporleFinding) => Promise<void> {
  const { session } = useAuthenticatedSession()
  const { projects } = useCodeTRPCClient()
  const { push } = useAppNavigationActions()

  /** Null for one that has gone since: the home asks for another. */
  const findProjectId = async (id: string): Promise<string | null> => {
    const project =
      findProjectInCache(queryClient, id) ??
      (await projects.byId.query({ id }).catch(() => undefined))
    return project?.id ?? null
  }
  return async (finding) => {
    const projectId = finding.project && (await findProjectId(finding.project.id))
    await draftNewSession(composerDrafts(session), projectId, fixSessionPrompt(finding))
    push(projectId === null ? codeRoutes.home() : codeRoutes.project({ projectId }))
  }
}
