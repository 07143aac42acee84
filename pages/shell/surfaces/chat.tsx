import { createRoute } from "@tanstack/react-router"
import { loadChatWorkRoute } from "../../chat/index.ts"
import { SurfaceLayout } from "../../routes/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import type { AppSurface } from "./AppSurface.ts"
import { NewChatPage } from "./NewChatPage.tsx"
import { useNewChatTitle } from "./useNewChatTitle.ts"

export const chat: AppSurface = {
  Layout: SurfaceLayout,
  createRoutes: (surfaceRoute) => [
    createRoute({
      getParentRoute: () => surfaceRoute,
      path: "/chat/{-$chatId}",
      loader: (route) => loadChatWorkRoute("chat", route),
      component: () => <NewChatPage productType="chat" />,
      staticData: {
        useDocumentTitle: () => useNewChatTitle(useTranslations("Navigation.surfaces")("chat"))
      }
    })
  ]
}
