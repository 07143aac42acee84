export { PluginComponentRoute } from "./detail/PluginComponentRoute.tsx"
export { PluginDetailRoute } from "./detail/PluginDetailRoute.tsx"
export { InstalledPluginsPage } from "./overview/InstalledPluginsPage.tsx"
