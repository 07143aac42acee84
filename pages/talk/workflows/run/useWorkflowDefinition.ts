import { useQuery } from "@tanstack/react-query"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"

/** A version of a workflow never changes. */
export const useWorkflowDefinition = (workflowVersionId: string) =>
  useQuery(
    procedureUtils.workflow.get.queryOptions({ workflowVersionId }, { staleTime: Infinity }),
    queryClient
  )
