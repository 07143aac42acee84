import { createRoute } from "@tanstack/react-router"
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
      path: "/chat",
      component: () => <NewChatPage productType="chat" />,
      staticData: {
        useDocumentTitle: () => useNewChatTitle(useTranslations("Navigation.surfaces")("chat"))
      }
    })
  ]
}
