/*
 * Reads the project named by the address through the shared query client and shows its page, with
 * placeholder rows until there is an answer.
 */
import { useQuery } from "@tanstack/react-query"
import type { ProductType } from "#shared/records/chat/index.ts"
import { useRequiredRouteStringParam } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { RowSkeletons } from "../../../service/routes/index.ts"
import { projectRead } from "../../../talk/chat-data/index.ts"
import { ProjectPage } from "./ProjectPage.tsx"

/** The project of the address. Its route has read it, or has found why not. */
export function ProductProjectRoute({ productType }: { readonly productType: ProductType }) {
  const projectId = useRequiredRouteStringParam("projectId")
  const { data: project, error } = useQuery(projectRead(procedureUtils, projectId), queryClient)
  // The data is looked at before the error, so a failed refetch leaves a project that was already
  // read on the screen. An error is thrown only when there is nothing to show.
  if (project) return <ProjectPage project={project} productType={productType} />
  if (error) throw error
  return (
    <div aria-busy className="mx-auto w-full max-w-measure px-6 pt-62">
      <RowSkeletons count={4} />
    </div>
  )
}
