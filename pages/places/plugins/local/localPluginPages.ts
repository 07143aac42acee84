export { CodePluginsRoute } from "./list/CodePluginsRoute.tsx"
export { LocalPluginRoute, LocalProjectPluginRoute } from "./page/LocalPluginRoute.tsx"
