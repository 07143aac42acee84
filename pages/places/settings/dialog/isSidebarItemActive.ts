import type { SettingsSidebarItem } from "../SettingsSection.ts"
import type { SettingsPlace } from "./settingsPlace.ts"

/** Whether an item stands for what the dialog shows; of sections that do not exist the first does. */
export function isSidebarItemActive(
  item: SettingsSidebarItem,
  items: readonly SettingsSidebarItem[],
  { menu, section }: SettingsPlace
): boolean {
  if (item.menu !== menu) return false
  if (item.section === undefined) return true
  const sections = items.filter((other) => other.menu === menu).map((other) => other.section)
  return item.section === (sections.includes(section) ? section : sections[0])
}
