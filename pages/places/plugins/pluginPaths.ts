/*
 * Builds the path of a component's page below its plugin's path; the name is encoded, so a/b
 * becomes a%2Fb and stays one segment.
 */
import {
  PLUGIN_COMPONENT_LISTS,
  type PluginComponentKind
} from "#shared/records/plugins/pluginComponentKinds.ts"
import { getPluginPath } from "../../parts/plugins/index.ts"

export const getPluginComponentPath = (
  pluginId: string,
  kind: PluginComponentKind,
  name: string
): string =>
  `${getPluginPath(pluginId)}/${PLUGIN_COMPONENT_LISTS[kind]}/${encodeURIComponent(name)}`
