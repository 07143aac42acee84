/*
 * Decides which error page stands in for a chat. If the cache knows in which organization and
 * workspace the chat is, the page that leads there is shown, otherwise the plain one.
 */
import { useQuery } from "@tanstack/react-query"
import { useParams } from "@tanstack/react-router"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { SurfaceRouteNotFound } from "../../../service/routes/index.ts"
import { chatPrivateContextRead } from "../../../talk/chat-data/index.ts"
import { ChatWrongContextPage } from "./ChatWrongContextPage.tsx"

/** In the place of a chat that cannot be shown. */
export function ChatConversationNotFound() {
  // Not bound to one route, so the id may be missing.
  const { chatId }: { readonly chatId?: string } = useParams({ strict: false })
  if (chatId === undefined) return <SurfaceRouteNotFound />
  return <PrivateChatConversationNotFound chatId={chatId} />
}

/**
 * A component of its own, so that its hook runs only with an id. The disabled query sends nothing
 * itself: it reads the cache and renders again when an entry arrives.
 */
function PrivateChatConversationNotFound({ chatId }: { readonly chatId: string }) {
  // Whoever found the chat refused has asked.
  const { data: context } = useQuery(
    { ...chatPrivateContextRead(procedureUtils, chatId), enabled: false },
    queryClient
  )
  return context ? <ChatWrongContextPage {...context} /> : <SurfaceRouteNotFound />
}
