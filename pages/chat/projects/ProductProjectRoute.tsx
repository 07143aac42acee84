/*
 * Reads the project named by the route's parameter and hands it to the page, with skeleton rows
 * until there is data or an error.
 */
import type { ProductType } from "#shared/chat/index.ts"
import { useQuery } from "@tanstack/react-query"
import { useRequiredRouteStringParam } from "../../navigation/index.ts"
import { procedureUtils, queryClient } from "../../query/index.ts"
import { RowSkeletons } from "../../routes/index.ts"
import { projectRead } from "../routes/chatReads.ts"
import { ProjectPage } from "./ProjectPage.tsx"

/** The project of the address. Its route has read it, or has found why not. */
export function ProductProjectRoute({ productType }: { readonly productType: ProductType }) {
  const projectId = useRequiredRouteStringParam("projectId")
  const { data: project, error } = useQuery(projectRead(procedureUtils, projectId), queryClient)
  // Data goes before the error, so a project already held stays on screen when a later refetch
  // fails.
  if (project) return <ProjectPage project={project} productType={productType} />
  // Thrown while rendering, so that the nearest error boundary above takes it.
  if (error) throw error
  return (
    <div aria-busy className="mx-auto w-full max-w-measure px-6 pt-62">
      <RowSkeletons count={4} />
    </div>
  )
}
