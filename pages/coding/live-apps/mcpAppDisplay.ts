/*
 * Works out the name and icon of an app from its tool call, its provider and the plugin directory.
 */
import type { PluginDirectory, PluginIconRecord } from "../../parts/plugins/index.ts"
import type { McpAppControllerPart } from "../../talk/live-apps/index.ts"
import type { CodeMcpAppPart } from "../session/index.ts"

/** How an app is called and drawn where it stands. */
export interface McpAppDisplay {
  readonly name: string
  readonly icon:
    | { readonly type: "url"; readonly src: string }
    /** Null where the plugin has none, or is gone. */
    | { readonly type: "plugin"; readonly icon: PluginIconRecord | null }
    | { readonly type: "generic" }
}

export interface ShownMcpApp extends Pick<McpAppControllerPart, "provider"> {
  readonly toolCall: Pick<CodeMcpAppPart["toolCall"], "name" | "integration" | "icon">
}

export function mcpAppDisplay(
  { toolCall, provider }: ShownMcpApp,
  plugins: PluginDirectory,
  fallbackName: string
): McpAppDisplay {
  const isOfPlugin = provider?.type === "plugin"
  // A plugin that is not in the directory leaves this undefined: it then adds no name, and its
  // icon becomes null.
  const plugin = isOfPlugin ? plugins.get(provider.pluginName ?? "") : undefined
  const { integration, icon: src } = toolCall
  // The order is the ranking: the first name that is not blank wins. An integration thus comes
  // before its plugin, and the tool's own name is the last resort before the fallback.
  const names = [integration?.displayName, integration?.name, plugin?.displayName, toolCall.name]
  return {
    name: names.find((name) => name?.trim())?.trim() ?? fallbackName,
    icon: src
      ? { type: "url", src }
      : isOfPlugin
        ? { type: "plugin", icon: plugin?.icon ?? null }
        : { type: "generic" }
  }
}
