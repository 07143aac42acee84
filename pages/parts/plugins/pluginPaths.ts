/** All plugins of the user. */
export const PLUGINS_PATH = "/plugins"

export const getPluginPath = (pluginId: string): string =>
  `${PLUGINS_PATH}/${encodeURIComponent(pluginId)}`
