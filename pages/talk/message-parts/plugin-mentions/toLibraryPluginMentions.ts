import { getPluginPath, readPluginIcon } from "../../../parts/plugins/index.ts"
import type { PluginMention } from "../../composer/index.ts"

interface LibraryPlugin {
  readonly id: string
  readonly name: string
  readonly icon?: unknown
  /** "ready" once it can be used. */
  readonly status: string
}

/** By name. Of several plugins with one name, one that can be used counts, and then the first. */
export function toLibraryPluginMentions(
  plugins: readonly LibraryPlugin[]
): ReadonlyMap<string, PluginMention> {
  const isReady = ({ status }: LibraryPlugin): boolean => status === "ready"
  const inOrder = [...plugins.filter(isReady), ...plugins.filter((plugin) => !isReady(plugin))]
  // The last one that is put in stays.
  return new Map(
    inOrder
      .toReversed()
      .map(({ id, name, icon }) => [name, { icon: readPluginIcon(icon), href: getPluginPath(id) }])
  )
}
