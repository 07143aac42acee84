import type { LocalPlugin } from "#shared/records/local-plugins/LocalPlugin.ts"
import { getPluginTitle, localPluginKey } from "../../../../parts/plugins/index.ts"

const titles = new Intl.Collator(undefined, { numeric: true, sensitivity: "base" })

/** What is on comes first. */
export const sortLocalPluginsByStatus = (plugins: readonly LocalPlugin[]): readonly LocalPlugin[] =>
  plugins.toSorted(
    (a, b) =>
      Number(b.enabled) - Number(a.enabled) || titles.compare(getPluginTitle(a), getPluginTitle(b))
  )

/** Keeps rows where somebody has seen them, by their keys; new ones come after them. */
export function keepLocalPluginOrder(
  plugins: readonly LocalPlugin[],
  rowOrder: readonly string[] | null
): readonly LocalPlugin[] {
  const sorted = sortLocalPluginsByStatus(plugins)
  if (!rowOrder) return sorted
  const places = new Map(rowOrder.map((key, place) => [key, place]))
  const placeOf = (plugin: LocalPlugin) => places.get(localPluginKey(plugin)) ?? rowOrder.length
  return sorted.toSorted((a, b) => placeOf(a) - placeOf(b))
}
