/*
 * Describes one product surface: its layout, and the function that builds its routes under a given
 * parent. Some routes are written out here; the others come from the neighbouring route builders,
 * where those that return a list are spread in. The product type `work` is handed to the shared
 * loader, skeleton and builders, so that they act for this product.
 */
import { createRoute } from "@tanstack/react-router"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ChatWorkRouteSkeleton } from "../../../parts/landing/index.ts"
import {
  ChatConversationNotFound,
  loadChatWorkRoute,
  WorkConversationRoutePage,
  WorkProjectRoutePage,
  WorkTemporaryChatRoutePage
} from "../../../places/chat/index.ts"
import { CustomEmojisPage } from "../../../places/custom-emojis/index.ts"
import { SurfacePending } from "../../../service/routes/index.ts"
import type { AppSurface } from "./AppSurface.ts"
import { createKnowledgeRoutes } from "./knowledgeRoutes.tsx"
import { createMeetingRoutes } from "./meetingRoutes.tsx"
import { createMemoriesRoute } from "./memoriesRoute.tsx"
import { createProjectRoute } from "./projectRoute.tsx"
import { useChatPageTitle } from "./useChatPageTitle.ts"
import { WorkLayout } from "./WorkLayout.tsx"

/**
 * Passes the translated product name on, which the title falls back to when no chat title is
 * known.
 */
const useDocumentTitle = () => useChatPageTitle(useTranslations("Navigation.surfaces")("work"))

export const work: AppSurface = {
  Layout: WorkLayout,
  createRoutes: (surfaceRoute) => [
    createRoute({
      // `{-$chatId}` is an optional parameter: `/work` matches without an id, and `/work/abc` with
      // `abc`.
      getParentRoute: () => surfaceRoute,
      path: "/work/{-$chatId}",
      loader: (route) => loadChatWorkRoute("work", route),
      component: WorkConversationRoutePage,
      pendingComponent: () => <ChatWorkRouteSkeleton productType="work" />,
      notFoundComponent: ChatConversationNotFound,
      staticData: { useDocumentTitle }
    }),
    createRoute({
      // The router ranks a fixed segment above a parameter, so `temporary-chat` is not read as a
      // chat id, wherever this route stands in the list.
      getParentRoute: () => surfaceRoute,
      path: "/work/temporary-chat",
      loader: (route) => loadChatWorkRoute("work", route),
      component: WorkTemporaryChatRoutePage,
      // Wrapped in a function because the skeleton needs its product type as a prop.
      pendingComponent: () => <ChatWorkRouteSkeleton productType="work" />,
      staticData: { useDocumentTitle }
    }),
    createProjectRoute(surfaceRoute, "work", WorkProjectRoutePage),
    createMemoriesRoute(surfaceRoute, "work"),
    ...createKnowledgeRoutes(surfaceRoute),
    ...createMeetingRoutes(surfaceRoute),
    createRoute({
      getParentRoute: () => surfaceRoute,
      path: "/work/emojis",
      component: CustomEmojisPage,
      pendingComponent: SurfacePending,
      staticData: { useDocumentTitle: () => useTranslations("CustomEmojis")("title") }
    })
  ]
}
