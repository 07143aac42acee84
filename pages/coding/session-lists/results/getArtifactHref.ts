import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { SessionArtifact } from "#shared/service/code/sideWork.ts"
import { getSessionHref } from "../recent/getSessionHref.ts"

/** Tells a session's page which of its results to open. */
export const CODE_OPEN_ARTIFACT_QUERY_PARAM = "artifact"
/** With "opposite" it opens on the other side. */
export const CODE_OPEN_ARTIFACT_TARGET_QUERY_PARAM = "artifact_target"

export function getArtifactHref(
  session: Pick<CodeSession, "id" | "projectId" | "agentName">,
  { id }: Pick<SessionArtifact, "id">,
  { isOpposite = false }: { readonly isOpposite?: boolean } = {}
): string {
  const query = new URLSearchParams({ [CODE_OPEN_ARTIFACT_QUERY_PARAM]: id })
  if (isOpposite) query.set(CODE_OPEN_ARTIFACT_TARGET_QUERY_PARAM, "opposite")
  return `${getSessionHref(session)}?${query}`
}
