export { loadLocalPluginPages, loadPluginPages } from "./loadPluginPages.ts"
export { PLUGINS_PATH } from "./pluginPaths.ts"
