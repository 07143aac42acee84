/** With them comes everything that only the pages of plugins need. */
export const loadPluginPages = () => import("./pluginPages.ts")

/** The same for plugins of this machine. */
export const loadLocalPluginPages = () => import("./local/localPluginPages.ts")
