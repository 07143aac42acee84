import { skipToken, useQuery } from "@tanstack/react-query"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"

/** For so long the page's copies count as new: a reply has just told them, or the route has read them. */
export const freshMs = 5000

export const useChatRecord = (id: string | null) =>
  useQuery(
    procedureUtils.chat.byId.queryOptions(id === null ? skipToken : { id }, { staleTime: freshMs }),
    queryClient
  ).data

/** The chat's documents, in all their versions. */
export const useChatCanvas = (chatId: string | null) =>
  useQuery(
    procedureUtils.canva.all.queryOptions(chatId === null ? skipToken : { chatId }, {
      staleTime: freshMs
    }),
    queryClient
  ).data?.items
