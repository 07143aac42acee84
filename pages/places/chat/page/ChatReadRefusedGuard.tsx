import { useQuery } from "@tanstack/react-query"
import { notFound } from "@tanstack/react-router"
import { ChatSkeleton } from "../../../parts/landing/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { chatPrivateContextRead } from "../../../talk/chat-data/index.ts"

/** Ends on the not-found screen, which tells by this read whether the chat is somewhere else. */
export function ChatReadRefusedGuard({ chatId }: { readonly chatId: string }) {
  const { isFetched, isFetching } = useQuery(
    chatPrivateContextRead(procedureUtils, chatId),
    queryClient
  )
  if (isFetched && !isFetching) throw notFound()
  return <ChatSkeleton />
}
