import { useQuery } from "@tanstack/react-query"
import { isOptimisticProjectId } from "../../../../parts/chat-lists/index.ts"
import { useCodeTRPC } from "../../../../service/code-procedures/index.ts"
import { queryClient } from "../../../../service/query/index.ts"

/** How many sessions a project has. The service knows nothing yet of one that is being made. */
export function useCountSessions(projectId: string) {
  const { sessions } = useCodeTRPC()
  const query = useQuery(
    {
      ...sessions.count.queryOptions({ projectId }),
      enabled: !isOptimisticProjectId(projectId)
    },
    queryClient
  )
  return { ...query, sessionCount: query.data?.count }
}
