/*
 * Defines the chat surface: its own conversation and incognito pages, and the routes for projects,
 * memories, connectors, agents, skills and more that other modules build. Each of those builders
 * gets surfaceRoute, so its pages hang below this surface and stand in its layout.
 */
import { createRoute } from "@tanstack/react-router"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ChatWorkRouteSkeleton } from "../../../parts/landing/index.ts"
import {
  ChatConversationNotFound,
  ChatConversationRoutePage,
  ChatProjectRoutePage,
  IncognitoRoutePage,
  loadChatWorkRoute
} from "../../../places/chat/index.ts"
import { SurfaceLayout } from "../../../service/routes/index.ts"
import { createAgentRoute } from "./agentRoute.tsx"
import { createAgentsRoute } from "./agentsRoute.tsx"
import { createAppsRoutes } from "./appsRoutes.tsx"
import type { AppSurface } from "./AppSurface.ts"
import { createConnectionsRoutes } from "./connectionsRoutes.tsx"
import { createConnectorRoute } from "./connectorRoute.tsx"
import { createLibrariesRoutes } from "./librariesRoutes.tsx"
import { createMemoriesRoute } from "./memoriesRoute.tsx"
import { createPluginsRoutes } from "./pluginsRoutes.tsx"
import { createProjectRoute } from "./projectRoute.tsx"
import { createSharedCanvasRoute } from "./sharedCanvasRoute.tsx"
import { createSkillEditorRoutes } from "./skillEditorRoutes.tsx"
import { createSkillsRoutes } from "./skillsRoutes.tsx"
import { createTasksRoutes } from "./tasksRoutes.tsx"
import { useChatPageTitle } from "./useChatPageTitle.ts"

/**
 * Both hooks run on each render: the translated name of the surface is handed to useChatPageTitle,
 * which settles the title from it.
 */
const useDocumentTitle = () => useChatPageTitle(useTranslations("Navigation.surfaces")("chat"))

export const chat: AppSurface = {
  Layout: SurfaceLayout,
  // Builders that return a list are spread and those that return one route are not. An unspread
  // list would leave an array where the router expects a route.
  createRoutes: (surfaceRoute) => [
    createRoute({
      // With its optional id, one route serves both /chat and an address such as /chat/abc.
      getParentRoute: () => surfaceRoute,
      path: "/chat/{-$chatId}",
      loader: (route) => loadChatWorkRoute("chat", route),
      component: ChatConversationRoutePage,
      pendingComponent: () => <ChatWorkRouteSkeleton productType="chat" />,
      notFoundComponent: ChatConversationNotFound,
      staticData: { useDocumentTitle }
    }),
    createRoute({
      getParentRoute: () => surfaceRoute,
      path: "/incognito",
      // Loads like the conversation route, with the same product, though this path carries no chat
      // id.
      loader: (route) => loadChatWorkRoute("chat", route),
      component: IncognitoRoutePage,
      // The skeleton's product is the one given to the loader, so what waits and what is loaded
      // belong together.
      pendingComponent: () => <ChatWorkRouteSkeleton productType="chat" />,
      staticData: { useDocumentTitle }
    }),
    createProjectRoute(surfaceRoute, "chat", ChatProjectRoutePage),
    createMemoriesRoute(surfaceRoute, "chat"),
    ...createConnectionsRoutes(surfaceRoute),
    createConnectorRoute(surfaceRoute),
    createAgentsRoute(surfaceRoute),
    createAgentRoute(surfaceRoute),
    ...createLibrariesRoutes(surfaceRoute),
    ...createPluginsRoutes(surfaceRoute),
    ...createSkillsRoutes(surfaceRoute),
    ...createSkillEditorRoutes(surfaceRoute),
    ...createTasksRoutes(surfaceRoute),
    ...createAppsRoutes(surfaceRoute),
    createSharedCanvasRoute(surfaceRoute)
  ]
}
