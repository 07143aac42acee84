import { skipToken, useQuery } from "@tanstack/react-query"
import { useParams } from "@tanstack/react-router"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"

/** What the window is called while a project is open; null until it is known. */
export function useProjectDocumentTitle(): string | null {
  const { projectId }: { readonly projectId?: string } = useParams({ strict: false })
  const read = procedureUtils.project.byId.queryOptions(projectId ? { id: projectId } : skipToken)
  // The page itself asks for the project.
  const { data: project } = useQuery({ ...read, enabled: false }, queryClient)
  return project?.name ?? null
}
