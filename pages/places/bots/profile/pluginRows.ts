/*
 * Computes what toggling a plugin changes, both as the set of enabled plugins and as the catalogue
 * to show, and words a plugin's row.
 */
import type { CataloguePlugin } from "#shared/service/bots/plugins.ts"
import type { PluginsSectionCopy } from "./useProfileCopy.ts"

type PluginName = Pick<CataloguePlugin, "kind" | "name">

const isSame = (one: PluginName, other: PluginName): boolean =>
  one.kind === other.kind && one.name === other.name

/** All plugins that are on once this one is or isn't. */
export function enabledAfterToggle(
  catalogue: readonly CataloguePlugin[],
  entry: PluginName,
  on: boolean
): PluginName[] {
  // The entry is taken out here and added back only when on, so switching on one that is on
  // already doesn't list it twice.
  const others = catalogue.filter((plugin) => plugin.on && !isSame(plugin, entry))
  return [...others, ...(on ? [entry] : [])].map(({ kind, name }) => ({ kind, name }))
}

export const withToggled = (
  catalogue: readonly CataloguePlugin[],
  entry: PluginName,
  on: boolean
): CataloguePlugin[] =>
  catalogue.map((plugin) => (isSame(plugin, entry) ? { ...plugin, on } : plugin))

/** Which documents it opens, and whose it is. */
export function pluginRowValue(
  { opens, shared }: Pick<CataloguePlugin, "opens" | "shared">,
  copy: Pick<PluginsSectionCopy, "opens" | "shared" | "yours">
): string {
  const owner = shared ? copy.shared : copy.yours
  const types = opens
    .map((pattern) => pattern.slice(pattern.lastIndexOf("/") + 1).replace(/^\*/, ""))
    .filter((type) => type !== "")
  return types.length === 0 ? owner : `${copy.opens(types.join(", "))} · ${owner}`
}
