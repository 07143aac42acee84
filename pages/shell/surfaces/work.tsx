import { createRoute } from "@tanstack/react-router"
import { loadChatWorkRoute } from "../../chat/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import type { AppSurface } from "./AppSurface.ts"
import { NewChatPage } from "./NewChatPage.tsx"
import { useNewChatTitle } from "./useNewChatTitle.ts"
import { WorkLayout } from "./WorkLayout.tsx"

export const work: AppSurface = {
  Layout: WorkLayout,
  createRoutes: (surfaceRoute) => [
    createRoute({
      getParentRoute: () => surfaceRoute,
      path: "/work/{-$chatId}",
      loader: (route) => loadChatWorkRoute("work", route),
      component: () => <NewChatPage productType="work" />,
      staticData: {
        useDocumentTitle: () => useNewChatTitle(useTranslations("Navigation.surfaces")("work"))
      }
    })
  ]
}
