import { redirect } from "@tanstack/react-router"
import type { ProductType } from "#shared/records/chat/index.ts"
import { getProductChatRoute } from "../../../service/navigation/index.ts"
import { isChatWorkMigrated } from "../../../service/product-surfaces/index.ts"
import {
  findCopyBefore,
  isReadRefused,
  loadRouteReads,
  type AppRouteContext
} from "../../../service/routes/index.ts"
import {
  isPaged,
  chatMessagesRead,
  chatRead,
  enabledChatFeaturesRead,
  pagedChatMessagesRead
} from "../../../talk/chat-data/index.ts"
import { preloadConversation } from "../page/latePageParts.tsx"
import { readCreatedChatId } from "./createdChat.ts"
import { resolveProductRoute } from "./resolveProductRoute.ts"

export interface ChatWorkRoute {
  readonly cause: "preload" | "enter" | "stay"
  readonly context: AppRouteContext
  readonly location: { readonly state: unknown }
  readonly params: { readonly chatId?: string }
}

/** What the page finds beside the query cache. */
export interface LoadedChat {
  /** The service does not show the chat to the user. */
  readonly isRefused: boolean
}

/** Loads a chat of one of the two products, or what a new one needs. */
export function loadChatWorkRoute(
  productType: ProductType,
  { cause, context, location, params: { chatId } }: ChatWorkRoute
): Promise<LoadedChat | void> | undefined {
  if (chatId === undefined) return loadNewChat(context)
  // The page that has made the chat already holds it.
  if (cause !== "enter" && readCreatedChatId(location.state) === chatId) return undefined
  return loadChatConversation(context, productType, chatId)
}

const loadNewChat = ({ queryClient, procedureUtils }: AppRouteContext): Promise<void> =>
  loadRouteReads({
    required: [queryClient.ensureQueryData(enabledChatFeaturesRead(procedureUtils))]
  })

async function loadChatConversation(
  { access, queryClient, procedureUtils }: AppRouteContext,
  productType: ProductType,
  chatId: string
): Promise<LoadedChat> {
  // Whatever fails here fails again, and is told, when the page shows it.
  preloadConversation().catch(() => {})
  const reading = queryClient.ensureQueryData(chatRead(procedureUtils, chatId))
  const paged = pagedChatMessagesRead(procedureUtils, chatId)
  const whole = chatMessagesRead(procedureUtils, chatId)
  const loading = Promise.all([
    isChatWorkMigrated(queryClient, procedureUtils),
    loadRouteReads({
      required: [
        reading,
        isPaged ? queryClient.ensureInfiniteQueryData(paged) : queryClient.ensureQueryData(whole)
      ],
      deferred: [queryClient.prefetchQuery(enabledChatFeaturesRead(procedureUtils))]
    })
  ])
  const { queryKey } = isPaged ? paged : whole
  if (await findCopyBefore(loading, queryClient, queryKey)) return { isRefused: false }
  const [chatWorkUnificationMigrated] = await loading
  const chat = await reading.catch((error: unknown) => ({ isRefused: isReadRefused(error) }))
  // The page finds out why there is none.
  if ("isRefused" in chat) return chat
  const route = resolveProductRoute({
    chatWorkUnificationMigrated,
    resourceProductType: chat.productType,
    routeProductType: productType,
    settings: access.settings
  })
  // Without access to work a chat is still a chat.
  if (route.type === "redirect") {
    throw redirect({ href: getProductChatRoute(route.productType, chatId), replace: true })
  }
  return { isRefused: false }
}
