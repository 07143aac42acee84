/*
 * Builds three routes below the plugins path of `codeRoutes`: the list, a local plugin by name,
 * and a plugin of a project by project id and name. The routes have no loaders, and their
 * components come from one module that is loaded on demand.
 */
import { createRoute, lazyRouteComponent } from "@tanstack/react-router"
import { useTranslations } from "../../../base/i18n/index.ts"
import { loadLocalPluginPages } from "../../../places/plugins/index.ts"
import { codeRoutes } from "../../../service/navigation/index.ts"
import { SurfacePending } from "../../../service/routes/index.ts"
import type { SurfaceRoute } from "../router/createSurfaceRoute.tsx"

/**
 * `SurfacePending` is imported directly, so it can be shown while the code of the pages is still
 * on its way.
 */
const common = {
  pendingComponent: SurfacePending,
  staticData: { useDocumentTitle: () => useTranslations("Plugins")("title") }
}

/** Plugins of this machine, and each of them. */
export const createLocalPluginsRoutes = (surfaceRoute: SurfaceRoute) => [
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: codeRoutes.plugins(),
    component: lazyRouteComponent(loadLocalPluginPages, "CodePluginsRoute"),
    ...common
  }),
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: `${codeRoutes.plugins()}/local/$pluginName`,
    component: lazyRouteComponent(loadLocalPluginPages, "LocalPluginRoute"),
    ...common
  }),
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: `${codeRoutes.plugins()}/local/project/$projectId/$pluginName`,
    component: lazyRouteComponent(loadLocalPluginPages, "LocalProjectPluginRoute"),
    ...common
  })
]
