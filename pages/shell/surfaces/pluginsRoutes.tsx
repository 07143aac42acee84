import {
  PLUGIN_COMPONENT_LISTS,
  pluginComponentKindSchema,
  type PluginComponentKind
} from "#shared/plugins/pluginIds.ts"
import { createRoute, lazyRouteComponent } from "@tanstack/react-router"
import { lazy } from "react"
import { useTranslations } from "../../i18n/index.ts"
import {
  createPluginComponentLoader,
  expectPluginsAccess,
  loadPluginPages,
  PLUGINS_PATH,
  pluginsListRead,
  readPlugin
} from "../../plugins/index.ts"
import { loadRouteReads, SurfacePending, type AppRouteContext } from "../../routes/index.ts"
import type { SurfaceRoute } from "../router/createSurfaceRoute.tsx"

const PluginComponentRoute = lazy(async () => ({
  default: (await loadPluginPages()).PluginComponentRoute
}))

const useDocumentTitle = () => useTranslations("Plugins")("title")

const common = {
  beforeLoad: ({ context }: { readonly context: AppRouteContext }) => expectPluginsAccess(context),
  pendingComponent: SurfacePending,
  staticData: { useDocumentTitle }
}

/** The user's plugins, each of them, and what they are made of. */
export const createPluginsRoutes = (surfaceRoute: SurfaceRoute) => [
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: PLUGINS_PATH,
    ...common,
    loader: ({ context: { queryClient, procedureUtils } }) =>
      loadRouteReads({ required: [queryClient.ensureQueryData(pluginsListRead(procedureUtils))] }),
    component: lazyRouteComponent(loadPluginPages, "InstalledPluginsPage")
  }),
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: `${PLUGINS_PATH}/$pluginId`,
    ...common,
    loader: ({ context, params }) => readPlugin(context, params.pluginId),
    component: lazyRouteComponent(loadPluginPages, "PluginDetailRoute")
  }),
  ...pluginComponentKindSchema.options.map((kind) => createComponentRoute(surfaceRoute, kind))
]

const createComponentRoute = (surfaceRoute: SurfaceRoute, kind: PluginComponentKind) =>
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: `${PLUGINS_PATH}/$pluginId/${PLUGIN_COMPONENT_LISTS[kind]}/$componentName`,
    ...common,
    loader: createPluginComponentLoader(kind),
    component: () => <PluginComponentRoute kind={kind} />
  })
