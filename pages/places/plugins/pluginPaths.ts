import {
  PLUGIN_COMPONENT_LISTS,
  type PluginComponentKind
} from "#shared/records/plugins/pluginComponentKinds.ts"

/** All plugins of the user. */
export const PLUGINS_PATH = "/plugins"

export const getPluginPath = (pluginId: string): string =>
  `${PLUGINS_PATH}/${encodeURIComponent(pluginId)}`

export const getPluginComponentPath = (
  pluginId: string,
  kind: PluginComponentKind,
  name: string
): string =>
  `${getPluginPath(pluginId)}/${PLUGIN_COMPONENT_LISTS[kind]}/${encodeURIComponent(name)}`
