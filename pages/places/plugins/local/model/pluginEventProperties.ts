/*
 * Builds the plain property objects that telemetry events about local plugins carry. Events on one
 * plugin share a base of name, scope and enabled state, which the prompt and connector builders
 * spread and extend; the catalogue builder counts over the whole list instead.
 */
import { PLUGIN_EVENT_METADATA } from "#shared/desktop/telemetry/index.ts"
import type { LocalPlugin } from "#shared/records/local-plugins/LocalPlugin.ts"
import { getStarterText } from "./getTryPrompt.ts"
import { getConnectorsToConnect } from "./localPluginConnections.ts"

/** What every event of one plugin tells of it. */
const getPluginProperties = ({ name, projectId, enabled }: LocalPlugin) => ({
  plugin_name: name,
  plugin_scope: projectId === null ? "machine" : "project",
  is_enabled: enabled,
  metadata: PLUGIN_EVENT_METADATA
})

export const getPluginPromptProperties = (plugin: LocalPlugin, locale: string) => ({
  ...getPluginProperties(plugin),
  has_starter_prompt: getStarterText(plugin, locale) !== null,
  is_submit_requested: plugin.starterPrompt?.submit === true
})

/**
 * An empty list counts as having known statuses, since `every` holds for no elements; a single
 * "unknown" status in one plugin turns the flag false.
 */
export const getPluginCatalogViewedProperties = (plugins: readonly LocalPlugin[]) => ({
  list_status: "loaded",
  is_connector_status_known: plugins.every(({ connectors }) =>
    connectors.every(({ status }) => status !== "unknown")
  ),
  plugin_count: plugins.length,
  enabled_plugin_count: plugins.filter(({ enabled }) => enabled).length,
  plugin_to_connect_count: plugins.filter((plugin) => getConnectorsToConnect(plugin).length > 0)
    .length,
  metadata: PLUGIN_EVENT_METADATA
})

export function getPluginConnectorProperties(plugin: LocalPlugin) {
  const [first, ...others] = getConnectorsToConnect(plugin)
  // The id is given only when exactly one connector waits: with two it is null and the count is 2,
  // with none it is null and the count is 0.
  return {
    ...getPluginProperties(plugin),
    connector_id: first && others.length === 0 ? first.id : null,
    connector_to_connect_count: first ? others.length + 1 : 0,
    location: "list"
  }
}
