/*
 * Builds the routes for the plugin list, for one plugin, and one more for each kind of plugin
 * component. They share an access check, which runs before their loaders. Page code comes from one
 * module through `loadPluginPages`.
 */
import { createRoute, lazyRouteComponent } from "@tanstack/react-router"
import { lazy } from "react"
import {
  PLUGIN_COMPONENT_LISTS,
  pluginComponentKinds,
  type PluginComponentKind
} from "#shared/records/plugins/pluginComponentKinds.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { PLUGINS_PATH } from "../../../parts/plugins/index.ts"
import { loadPluginPages } from "../../../places/plugins/index.ts"
import { SurfacePending, type AppRouteContext } from "../../../service/routes/index.ts"
import type { SurfaceRoute } from "../router/createSurfaceRoute.tsx"

/**
 * React's `lazy` expects a default export, so the named one is wrapped. `lazyRouteComponent` would
 * leave no place to pass the `kind` prop.
 */
const PluginComponentRoute = lazy(async () => ({
  default: (await loadPluginPages()).PluginComponentRoute
}))

const useDocumentTitle = () => useTranslations("Plugins")("title")

const common = {
  // The router awaits `beforeLoad` before it starts the route's loader; if the check throws,
  // nothing is loaded.
  beforeLoad: async ({ context }: { readonly context: AppRouteContext }) =>
    (await loadPluginPages()).expectPluginsAccess(context),
  pendingComponent: SurfacePending,
  staticData: { useDocumentTitle }
}

/** The user's plugins, each of them, and what they are made of. */
export const createPluginsRoutes = (surfaceRoute: SurfaceRoute) => [
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: PLUGINS_PATH,
    ...common,
    loader: async ({ context }) => (await loadPluginPages()).loadPluginsList(context),
    component: lazyRouteComponent(loadPluginPages, "InstalledPluginsPage")
  }),
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: `${PLUGINS_PATH}/$pluginId`,
    ...common,
    loader: async ({ context, params }) =>
      (await loadPluginPages()).readPlugin(context, params.pluginId),
    component: lazyRouteComponent(loadPluginPages, "PluginDetailRoute")
  }),
  ...pluginComponentKinds.map((kind) => createComponentRoute(surfaceRoute, kind))
]

/**
 * A `const` is not hoisted with its value, so `createPluginsRoutes` may be called only after this
 * module has been evaluated.
 */
const createComponentRoute = (surfaceRoute: SurfaceRoute, kind: PluginComponentKind) =>
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: `${PLUGINS_PATH}/$pluginId/${PLUGIN_COMPONENT_LISTS[kind]}/$componentName`,
    ...common,
    loader: async (route) => (await loadPluginPages()).createPluginComponentLoader(kind)(route),
    // The kind is fixed when the route is built. It is not among the route's parameters, so the
    // page must get it as a prop.
    component: () => <PluginComponentRoute kind={kind} />
  })
