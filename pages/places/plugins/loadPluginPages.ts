/** With them comes everything that only the pages of plugins need. */
export const loadPluginPages = () => import("./pluginPages.ts")
