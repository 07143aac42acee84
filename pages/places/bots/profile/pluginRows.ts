import type { CataloguePlugin } from "#shared/service/bots/plugins.ts"

type PluginName = Pick<CataloguePlugin, "kind" | "name">

const isSame = (one: PluginName, other: PluginName): boolean =>
  one.kind === other.kind && one.name === other.name

/** All plugins that are on once this one is or isn't. */
export function enabledAfterToggle(
  catalogue: readonly CataloguePlugin[],
  entry: PluginName,
  on: boolean
): PluginName[] {
  const others = catalogue.filter((plugin) => plugin.on && !isSame(plugin, entry))
  return [...others, ...(on ? [entry] : [])].map(({ kind, name }) => ({ kind, name }))
}

export const withToggled = (
  catalogue: readonly CataloguePlugin[],
  entry: PluginName,
  on: boolean
): CataloguePlugin[] =>
  catalogue.map((plugin) => (isSame(plugin, entry) ? { ...plugin, on } : plugin))

/** The endings of the documents that it shows. */
export const openedTypes = ({ opens }: Pick<CataloguePlugin, "opens">): readonly string[] =>
  opens
    .map((pattern) => pattern.slice(pattern.lastIndexOf("/") + 1).replace(/^\*/, ""))
    .filter((type) => type !== "")
