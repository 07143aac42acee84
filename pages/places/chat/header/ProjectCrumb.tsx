import { useQuery } from "@tanstack/react-query"
import type { ProductType } from "#shared/records/chat/index.ts"
import { AppLink, getProductProjectRoute } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { Divider } from "./Divider.tsx"

export interface ProjectCrumbProps {
  readonly projectId: string
  readonly productType: ProductType
}

/** Before the title of a chat: leads to its project. */
export function ProjectCrumb({ projectId, productType }: ProjectCrumbProps) {
  const { data: project } = useQuery(
    procedureUtils.project.byId.queryOptions({ id: projectId }, { staleTime: 5 * 60_000 }),
    queryClient
  )
  if (!project) return null
  return (
    <>
      <AppLink
        dir="auto"
        href={getProductProjectRoute(productType, projectId)}
        title={project.name}
        className="max-w-40 min-w-0 shrink-3 truncate rounded-control text-ui-sm text-muted no-underline hover:text-default"
      >
        {project.name}
      </AppLink>
      <Divider className="mx-2 shrink-0" />
    </>
  )
}
