export { loadLocalPluginPages, loadPluginPages } from "./loadPluginPages.ts"
