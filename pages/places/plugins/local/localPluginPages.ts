export { LocalPluginsSection } from "./list/LocalPluginsSection.tsx"
export { LocalPluginRoute, LocalProjectPluginRoute } from "./page/LocalPluginRoute.tsx"
