import { createRoute } from "@tanstack/react-router"
import type { ReactNode } from "react"
import { AGENTS_ROUTE } from "#shared/desktop/navigation/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  CodeHomeRoutePage,
  LateCodeLayoutFrame,
  SessionRoutePage
} from "../../../places/code/index.ts"
import { SurfaceLayout, SurfacePending } from "../../../service/routes/index.ts"
import type { AppSurface } from "./AppSurface.ts"

const Layout = ({ children }: { readonly children: ReactNode }) => (
  <SurfaceLayout>
    <LateCodeLayoutFrame>{children}</LateCodeLayoutFrame>
  </SurfaceLayout>
)

const useDocumentTitle = () => useTranslations("Navigation.surfaces")("code")

export const code: AppSurface = {
  Layout,
  createRoutes: (surfaceRoute) => [
    createRoute({
      getParentRoute: () => surfaceRoute,
      path: "/code",
      component: CodeHomeRoutePage,
      pendingComponent: SurfacePending,
      staticData: { useDocumentTitle }
    }),
    // Sessions of an agent that has a name lie below it.
    ...["/code", `${AGENTS_ROUTE}/$agentName`].map((parent) =>
      createRoute({
        getParentRoute: () => surfaceRoute,
        path: `${parent}/$projectId/$sessionId`,
        component: SessionRoutePage,
        pendingComponent: SurfacePending,
        staticData: { useDocumentTitle }
      })
    )
  ]
}
