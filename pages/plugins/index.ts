export { createPluginComponentLoader } from "./createPluginComponentLoader.ts"
export { readPlugin } from "./readPlugin.ts"
export { getListedPlugin, pluginComponentRead, pluginRead } from "./reads.ts"
export { PluginsListSkeleton } from "./PluginsListSkeleton.tsx"
