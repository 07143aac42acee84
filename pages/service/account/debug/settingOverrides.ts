/*
 * Keeps the overrides of settings in one page-wide store. Changes build a new object, so
 * subscribers notice them, and `applyOverrides` lays the result over the settings.
 */
import { PageStore, usePageStore } from "../../account-change/index.ts"
import type { AppSettings } from "../settings/appSettings.ts"

/** By a setting's name, the value that stands in for the service's. */
export type SettingOverrides = Readonly<Record<string, unknown>>

const overrides = new PageStore<SettingOverrides>({})

export const useSettingOverrides = (): SettingOverrides => usePageStore(overrides)

export const changeSettingOverride = (name: string, value: unknown): void =>
  overrides.set(withOverride(overrides.get(), name, value))

/** An empty value takes the override away. */
export function withOverride(
  overrides: SettingOverrides,
  name: string,
  value: unknown
): SettingOverrides {
  // Takes the old entry out first, so an empty value leaves no key behind.
  const { [name]: _, ...others } = overrides
  return value ? { ...others, [name]: value } : others
}

export function applyOverrides(settings: AppSettings, overrides: SettingOverrides): AppSettings {
  // Replaces the whole entry, so its `level` goes too. Without overrides the same `settings`
  // object comes back, which keeps its identity for memos.
  const overridden = Object.entries(overrides).map(([name, value]) => [name, { value }])
  return overridden.length > 0 ? { ...settings, ...Object.fromEntries(overridden) } : settings
}
