/*
 * Describes the dictation page to the settings dialog: its title, the entries for the search, the
 * sidebar item and a function that renders it. It is null outside the desktop app and where the
 * app setting is off, so the page then has neither an item nor search entries. The dot for unseen
 * settings comes from the main process through `useIsDictationSettingsSeen`.
 */
import { IconVoice } from "../../../base/design-system/index.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"
import { splitKeywords } from "../sections/splitKeywords.ts"
import { ProfileSidebarMenu, type SettingsDialogSection } from "../SettingsSection.ts"
import { DictationSection } from "./DictationSection.tsx"
import { useIsDictationSettingsSeen } from "./dictationSettingsSeen.ts"

/**
 * The ids made from these, such as `dictation.isOn`, have to match the `searchId` values in
 * `DictationSection`. Each name also needs a title, a description and keywords among the
 * translations.
 */
const settings = ["isOn", "keys", "alwaysShowButton", "microphone", "vocabulary"] as const

/** Null where the organization wants no dictation. */
export function useDictationSection(): SettingsDialogSection | null {
  const t = useTranslations("settings.dictation")
  const { isDesktop } = useDesktop()
  const isEnabled = useAppSetting("desktopWhisperEnabled").value
  const isSeen = useIsDictationSettingsSeen()
  if (!isDesktop || !isEnabled) return null
  return {
    title: t("title"),
    searchItems: settings.map((setting) => ({
      id: `dictation.${setting}`,
      title: t(`${setting}.title`),
      description: t(`${setting}.description`),
      keywords: splitKeywords(t(`${setting}.keywords`))
    })),
    sidebarItem: {
      label: t("title"),
      icon: IconVoice,
      menu: ProfileSidebarMenu.Dictation,
      isUnseen: !isSeen
    },
    // A function, so that the section's element is made only once the dialog renders that section.
    content: () => <DictationSection />
  }
}
