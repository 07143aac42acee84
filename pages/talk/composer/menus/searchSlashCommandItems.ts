import { fuzzySearch } from "../../../base/design-system/index.ts"
import type { SlashCommandItem } from "./SlashCommandItem.ts"

/** What fits what was typed, the best first. Plugins are also found by what they say of themselves. */
export function searchSlashCommandItems(
  items: readonly SlashCommandItem[],
  query: string
): readonly SlashCommandItem[] {
  const found = fuzzySearch(items, "searchText", query)
  const typed = query.trim().toLowerCase()
  if (!typed) return found
  const known = new Set(found)
  const described = items.filter(
    (item) =>
      item.type === "plugin" && !known.has(item) && item.description?.toLowerCase().includes(typed)
  )
  return [...found, ...described]
}

/** By the character that has opened the menu. */
export type SlashCommandTrigger = "slash" | "mention"

/** A mention looks for plugins before skills; everything else keeps its place. */
export function orderSearchResultsForTrigger(
  results: readonly SlashCommandItem[],
  trigger: SlashCommandTrigger
): readonly SlashCommandItem[] {
  if (trigger === "slash") return results
  const refilled = [
    ...results.filter(({ type }) => type === "plugin"),
    ...results.filter(({ type }) => type === "skill")
  ].values()
  return results.map((item) =>
    item.type === "plugin" || item.type === "skill" ? (refilled.next().value ?? item) : item
  )
}
