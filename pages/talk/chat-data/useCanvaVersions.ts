import { skipToken, useQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { procedureUtils, queryClient } from "../../service/query/index.ts"
import { reorderCanvasItems } from "./message-tree/canvasBranch.ts"
import { useChatMessagesCache } from "./messages-cache/getChatMessagesCache.ts"

/** For so long the page's copies count as new: a reply has just told them, or the route has read them. */
const freshMs = 5000

/** The documents of a chat as its conversation goes now, each version with its neighbours. */
export function useCanvaVersions(chatId: string | null): readonly CanvasRecord[] | undefined {
  const messagesCache = useChatMessagesCache()
  const items = useQuery(
    procedureUtils.canva.all.queryOptions(chatId ? { chatId } : skipToken, { staleTime: freshMs }),
    queryClient
  ).data?.items
  // Another way through the conversation comes with another list. An answer that grows changes nothing here.
  return useMemo(() => {
    if (!items || !chatId) return undefined
    const messages = messagesCache.getData({ chatId })
    return reorderCanvasItems(
      items,
      messages?.items ?? [],
      "newest",
      messages?.canvasMessagesOffActiveBranch
    )
  }, [items, chatId, messagesCache])
}
