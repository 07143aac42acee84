/*
 * Collects the application's sections into one list, whose order here is the order in the result.
 * Each hook runs on every render, and sections that are null are taken out afterwards.
 */
import { useAppearanceSection } from "../appearance/useAppearanceSection.tsx"
import { useDeveloperSection } from "../developer/useDeveloperSection.tsx"
import { useGeneralSection } from "../general/useGeneralSection.tsx"
import { useLocalCodingSection } from "../local-coding/useLocalCodingSection.tsx"
import { useMeetingsSection } from "../meetings/useMeetingsSection.tsx"
import { useModuleSections } from "../modules/useModuleSections.tsx"
import { useNotificationsSection } from "../notifications/useNotificationsSection.tsx"
import type { SettingsSection } from "../SettingsSection.ts"
import { useSharedFoldersSection } from "../shared-folders/useSharedFoldersSection.tsx"
import { useShortcutsSection } from "../shortcuts/useShortcutsSection.tsx"
import { useWebLinksSection } from "../web-links/useWebLinksSection.tsx"

/** The application's own settings. A section that has nothing to show here gives null. */
export function useDesktopSettingsSections(): readonly SettingsSection[] {
  // The filter has to come after the calls: skipping a hook for a hidden section would change the
  // order of hooks between renders. The modules' hook gives a list of its own, which is spread
  // into its place.
  return [
    useGeneralSection(),
    useAppearanceSection(),
    useNotificationsSection(),
    useMeetingsSection(),
    useShortcutsSection(),
    useWebLinksSection(),
    useSharedFoldersSection(),
    useLocalCodingSection(),
    ...useModuleSections(),
    useDeveloperSection()
  ].filter((section) => section !== null)
}
