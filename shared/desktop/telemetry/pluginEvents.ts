export const pluginEvents = {
  /** `plugin_count` and how many of them are on or wait for a connection. */
  PLUGIN_CATALOG_VIEWED: "oska.plugin_catalog.viewed",
  // Each with `plugin_name` and more of how the plugin stands.
  PLUGIN_CONNECTOR_CLICKED: "oska.plugin_connector.clicked",
  PLUGIN_PROMPT_CLICKED: "oska.plugin_prompt.clicked",
  PLUGIN_PROMPT_RENDERED: "oska.plugin_prompt.rendered"
} as const

/** Goes with each event of a plugin, as `metadata`. */
export const PLUGIN_EVENT_METADATA = { source: "plugin" } as const
