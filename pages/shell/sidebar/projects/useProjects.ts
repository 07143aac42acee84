import { useQuery } from "@tanstack/react-query"
import type { Project } from "#shared/service/project.ts"
import type { ChatHistoryQueryInput } from "../../../parts/chat-lists/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { listStaleTimeMs } from "../chats/useChatsList.ts"

/** The projects of a sidebar, in the user's order. Undefined until they are known. */
export const useProjects = ({
  productType
}: ChatHistoryQueryInput): readonly Project[] | undefined =>
  useQuery(
    procedureUtils.project.list.queryOptions(productType ? { productType } : {}, {
      staleTime: listStaleTimeMs
    }),
    queryClient
  ).data
