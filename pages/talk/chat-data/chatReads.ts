import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import { routeListRead, routeRead, type AppRouteContext } from "../../service/routes/index.ts"
import {
  getNextChatMessagesCursor,
  pagedChatMessagesInput
} from "./messages-cache/pagedMessagesCache.ts"

type Procedures = AppRouteContext["procedureUtils"]

/** What the user's chats can do beyond writing. */
export const enabledChatFeaturesRead = (procedures: Procedures) =>
  routeRead(procedures.chat.enabledFeatures.queryOptions())

/** Lets the features come while the rest of a surface loads. */
export function startChatFeaturesRead(
  surface: ProductSurface,
  { queryClient, procedureUtils }: Pick<AppRouteContext, "queryClient" | "procedureUtils">
): void {
  // Bots have none.
  if (surface !== "bots") void queryClient.prefetchQuery(enabledChatFeaturesRead(procedureUtils))
}

export const chatRead = (procedures: Procedures, id: string) =>
  routeRead(procedures.chat.byId.queryOptions({ id }))

/** Where a chat is that cannot be read from here. */
export const chatPrivateContextRead = (procedures: Procedures, chatId: string) =>
  routeRead(procedures.chat.privateContext.queryOptions({ chatId }))

export const projectRead = (procedures: Procedures, id: string) =>
  routeRead(procedures.project.byId.queryOptions({ id }))

/** All of a chat's messages in one piece. */
export const chatMessagesRead = (procedures: Procedures, chatId: string) =>
  routeRead(procedures.message.all.queryOptions({ chatId }))

/** A chat's messages, the newest page first. The chat itself keeps them current. */
export const pagedChatMessagesRead = (procedures: Procedures, chatId: string) =>
  routeListRead(
    procedures.message.all.infiniteQueryOptions(pagedChatMessagesInput(chatId), {
      getNextPageParam: getNextChatMessagesCursor,
      refetchOnMount: false,
      refetchOnWindowFocus: false,
      refetchOnReconnect: false
    })
  )
