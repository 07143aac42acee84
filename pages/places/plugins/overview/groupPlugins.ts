import type { Plugin } from "#shared/service/plugins.ts"
import { getPluginTitle } from "../../../parts/plugins/index.ts"

/** In their order on the page. */
export const PLUGIN_GROUPS = ["own", "shared", "workspace", "builtin"] as const
export type PluginGroup = (typeof PLUGIN_GROUPS)[number]

/** How the user came by a plugin. */
export function getPluginGroup({ owner, sharing }: Plugin, userId: string): PluginGroup {
  if (!owner) return "builtin"
  if (owner.id === userId) return "own"
  return sharing.scope === "workspace" ? "workspace" : "shared"
}

/** Those whose name or description holds what is sought, by name. */
export function searchPlugins(
  plugins: readonly Plugin[],
  search: string,
  locale: string
): readonly Plugin[] {
  const sought = search.trim().toLowerCase()
  const { compare } = new Intl.Collator(locale, { numeric: true })
  return plugins
    .filter(({ name, displayName, description }) =>
      [name, displayName, description].some((text) => text.toLowerCase().includes(sought))
    )
    .toSorted((a, b) => compare(getPluginTitle(a), getPluginTitle(b)))
}
