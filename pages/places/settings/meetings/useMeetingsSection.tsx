/*
 * Builds the settings entry for meetings, or gives null without a desktop API or with recording
 * switched off for the account. Every search item is derived from one name: "nub" yields the id
 * meetings.nub and the texts nub.title, nub.description and nub.keywords.
 */
import { IconMicrophone } from "../../../base/design-system/index.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"
import { splitKeywords } from "../sections/splitKeywords.ts"
import type { SettingsSection } from "../SettingsSection.ts"
import { MeetingsSection } from "./MeetingsSection.tsx"

/** Null where the organization wants no recordings. */
export function useMeetingsSection(): SettingsSection | null {
  const t = useTranslations("settings.meetings")
  const { desktopApi } = useDesktop()
  const isEnabled = useAppSetting("desktopRecordingEnabled").value
  if (!desktopApi || !isEnabled) return null
  // The item names repeat the searchId values in MeetingsSection and MutedAppList, so a new row
  // needs its name here too.
  return {
    id: "meetings",
    icon: IconMicrophone,
    label: t("title"),
    isUnseen: false,
    searchItems: (
      ["autoDetect", "preMeetingPrompt", "nub", "microphone", "mutedApps"] as const
    ).map((item) => ({
      id: `meetings.${item}`,
      title: t(`${item}.title`),
      description: t(`${item}.description`),
      keywords: splitKeywords(t(`${item}.keywords`))
    })),
    render: () => <MeetingsSection />
  }
}
