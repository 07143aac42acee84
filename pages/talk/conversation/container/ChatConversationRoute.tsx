/*
 * Chooses between a paged and a full read of a chat's messages, combines the result with the
 * conversation's unsent state and passes it to LoadedChatConversationRoute. Both reads wait while
 * chatId is null, so a new chat starts from an empty list.
 */
import { useInfiniteQuery, useQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import type { ChatMessagesList } from "#shared/records/chat/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import {
  useIsChatMessagesPaged,
  flattenChatMessagesPages,
  chatMessagesRead,
  pagedChatMessagesRead
} from "../../chat-data/index.ts"
import { showUnsent } from "../outbox/showUnsent.ts"
import { useChatConversation } from "../useChatConversation.ts"
import {
  LoadedChatConversationRoute,
  type ConversationRouteProps
} from "./LoadedChatConversationRoute.tsx"

/** Reads the chat's messages in the form in which the messages cache keeps them. */
export function ChatConversationRoute(props: Omit<ConversationRouteProps, "chatId" | "state">) {
  const state = useChatConversation(props.conversation)
  // Each form is a component of its own because it calls different hooks; a change of form mounts
  // the other one instead of changing the hook order.
  const Route = useIsChatMessagesPaged() ? PagedChatConversationRoute : FullChatConversationRoute
  return <Route {...props} chatId={state.chatId} state={state} />
}

function PagedChatConversationRoute(props: ConversationRouteProps) {
  const { chatId, state } = props
  const { data, error, dataUpdatedAt } = useInfiniteQuery(
    { ...pagedChatMessagesRead(procedureUtils, chatId ?? ""), enabled: chatId !== null },
    queryClient
  )
  // Keeps the same list until data changes, so the memo in useShownMessages is not recomputed on
  // each render.
  const list = useMemo(() => data && flattenChatMessagesPages(data), [data])
  const shown = useShownMessages({ state, list, error })
  return <LoadedChatConversationRoute {...props} {...shown} updatedAt={dataUpdatedAt} />
}

function FullChatConversationRoute(props: ConversationRouteProps) {
  const { chatId, state } = props
  const { data, error, dataUpdatedAt } = useQuery(
    { ...chatMessagesRead(procedureUtils, chatId ?? ""), enabled: chatId !== null },
    queryClient
  )
  const shown = useShownMessages({ state, list: data, error })
  return <LoadedChatConversationRoute {...props} {...shown} updatedAt={dataUpdatedAt} />
}

interface MessagesRead extends Pick<ConversationRouteProps, "state"> {
  readonly list: ChatMessagesList | undefined
  readonly error: unknown
}

const noMessages: ChatMessagesList = { items: [] }

function useShownMessages({ state: { unsent, isSending }, list, error }: MessagesRead) {
  const { items: messages } = useMemo(
    () => showUnsent(list ?? noMessages, { unsent, isSending }),
    [list, unsent, isSending]
  )
  // With nothing to show beside it, the route tells of the failure and offers another try.
  if (error && !list) throw error
  // An error that gets here has a list beside it, as when a later read fails and the query keeps
  // its earlier data. hasOlder is false without a list too, and a nextCursor of null would count
  // as older messages.
  return { messages, messagesError: error, hasOlder: list?.nextCursor !== undefined }
}
