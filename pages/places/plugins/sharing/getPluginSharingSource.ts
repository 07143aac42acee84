/*
 * Decides from the plugin alone where its sharing can be learned, so that a request is made just
 * when the answer isn't at hand.
 */
import type { Plugin } from "#shared/service/plugins.ts"

/** Where it can be read with whom a plugin is shared. */
export type PluginSharingSource =
  | { readonly type: "known"; readonly sharing: { readonly type: "private" | "workspace" } }
  | { readonly type: "shares"; readonly pluginId: string }
  | { readonly type: "unknown" }

export function getPluginSharingSource(
  { sharing: { scope }, registry }: Pick<Plugin, "sharing" | "registry">,
  isSharingEnabled: boolean
): PluginSharingSource {
  // Comes first: with sharing off, even a plugin whose scope is workspace counts as private.
  if (!isSharingEnabled) return { type: "known", sharing: { type: "private" } }
  if (scope === "workspace") return { type: "known", sharing: { type: "workspace" } }
  // The shares are asked for by the registry's id, so a plugin without a registry entry stays
  // unknown.
  return registry ? { type: "shares", pluginId: registry.pluginId } : { type: "unknown" }
}
