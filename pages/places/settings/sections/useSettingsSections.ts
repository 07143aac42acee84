/*
 * Joins the sections from all sources into the one list of the dialog, and brings the
 * application's sections into the shape the others already have.
 */
import { useAccountSections } from "../account/useAccountSections.tsx"
import { useDebugSection } from "../account/useDebugSection.tsx"
import { useDictationSection } from "../dictation/useDictationSection.tsx"
import { ProfileSidebarMenu, type SettingsDialogSection } from "../SettingsSection.ts"
import { useConversationSections } from "./useConversationSections.ts"
import { useDesktopSettingsSections } from "./useDesktopSettingsSections.ts"

/** All pages of the settings dialog, in the order of its sidebar. */
export function useSettingsSections(): readonly SettingsDialogSection[] {
  // Called apart from the list, so that a missing section leaves out its entry and not its hook.
  const dictation = useDictationSection()
  const debug = useDebugSection()
  return [
    ...useAccountSections(),
    ...useConversationSections(),
    ...(dictation ? [dictation] : []),
    ...useDesktopSettingsSections().map(({ id, icon, label, isUnseen, searchItems, render }) => ({
      title: label,
      searchItems,
      sidebarItem: { label, icon, menu: ProfileSidebarMenu.Application, section: id, isUnseen },
      content: render
    })),
    ...(debug ? [debug] : [])
  ]
}
