/*
 * Looks up a chat's project by id and links to it by name, within the product the chat belongs to.
 */
import { useQuery } from "@tanstack/react-query"
import type { ProductType } from "#shared/records/chat/index.ts"
import { getProductProjectRoute } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { PathStep } from "../../../service/routes/index.ts"

export interface ProjectCrumbProps {
  readonly projectId: string
  readonly productType: ProductType
}

/** Before the title of a chat: leads to its project. */
export function ProjectCrumb({ projectId, productType }: ProjectCrumbProps) {
  // A project counts as fresh for five minutes, so moving between its chats needn't ask again.
  const { data: project } = useQuery(
    procedureUtils.project.byId.queryOptions({ id: projectId }, { staleTime: 5 * 60_000 }),
    queryClient
  )
  // Covers loading and failure alike: the header simply goes without the crumb.
  if (!project) return null
  return <PathStep href={getProductProjectRoute(productType, projectId)} label={project.name} />
}
