import { createRoute } from "@tanstack/react-router"
import { lazy, type ReactNode } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import { BotRoutePage, NewChonkRoutePage } from "../../../places/bots/index.ts"
import { codeRoutes } from "../../../service/navigation/index.ts"
import { SurfaceLayout, SurfacePending } from "../../../service/routes/index.ts"
import type { AppSurface } from "./AppSurface.ts"

const LateBotsLayoutFrame = lazy(async () => {
  const { BotsLayoutFrame } = await import("./BotsLayoutFrame.tsx")
  return { default: BotsLayoutFrame }
})

const Layout = ({ children }: { readonly children: ReactNode }) => (
  <SurfaceLayout>
    <LateBotsLayoutFrame>{children}</LateBotsLayoutFrame>
  </SurfaceLayout>
)

const useDocumentTitle = () => useTranslations("Navigation.surfaces")("bots")

/** Bots that people have taken on, and what they share with them. */
export const bots: AppSurface = {
  Layout,
  createRoutes: (surfaceRoute) => [
    createRoute({
      getParentRoute: () => surfaceRoute,
      path: `${codeRoutes.bot()}/new`,
      component: NewChonkRoutePage,
      pendingComponent: SurfacePending,
      staticData: { useDocumentTitle }
    }),
    createRoute({
      getParentRoute: () => surfaceRoute,
      path: `${codeRoutes.bot()}/{-$botId}`,
      component: BotRoutePage,
      pendingComponent: SurfacePending,
      staticData: { useDocumentTitle }
    })
  ]
}
