import { logFailure } from "../../../base/telemetry/index.ts"
import type { SettingsDialogSection } from "../SettingsSection.ts"
import type { SettingsSearchEntry } from "./searchSettings.ts"

/** All settings of the dialog, in the order of its sidebar, each with the way there. */
export function toSearchEntries(
  sections: readonly SettingsDialogSection[]
): readonly SettingsSearchEntry[] {
  const entries = sections.flatMap(({ searchItems, sidebarItem }) => {
    const { group, label, menu, section } = sidebarItem
    const path = group === undefined ? [label] : [group, label]
    return searchItems.map((item) => ({
      ...item,
      breadcrumb: [...path, ...(item.breadcrumb ?? [])],
      menu,
      section
    }))
  })
  return uniqueById(entries)
}

const reportedIds = new Set<string>()

/** The first entry of each id. A second one is a fault of ours, told once. */
function uniqueById(entries: readonly SettingsSearchEntry[]): readonly SettingsSearchEntry[] {
  const seen = new Set<string>()
  return entries.filter(({ id }) => {
    if (!seen.has(id)) {
      seen.add(id)
      return true
    }
    if (!reportedIds.has(id)) {
      reportedIds.add(id)
      logFailure(`Two settings search entries have the id ${id}`)
    }
    return false
  })
}
