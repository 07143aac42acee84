/*
 * Builds the settings entry for notifications, which exists on every platform and so is never
 * null. Only the badge depends on where the app runs.
 */
import { IconBell } from "../../../base/design-system/index.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { splitKeywords } from "../sections/splitKeywords.ts"
import type { SettingsSection } from "../SettingsSection.ts"
import { NotificationsSection } from "./NotificationsSection.tsx"

export function useNotificationsSection(): SettingsSection {
  const t = useTranslations("settings.notifications")
  // Elsewhere the icon is the browser's.
  const { isLinux: hasBadge } = useDesktop()
  // One flag decides both the search items and the drawn rows, so the search does not offer a
  // badge setting that the section leaves out.
  const settings = hasBadge ? (["answers", "badge"] as const) : (["answers"] as const)
  return {
    id: "notifications",
    icon: IconBell,
    label: t("title"),
    isUnseen: false,
    searchItems: settings.map((setting) => ({
      id: `notifications.${setting}`,
      title: t(`${setting}.title`),
      description: t(`${setting}.description`),
      keywords: splitKeywords(t(`${setting}.keywords`))
    })),
    render: () => <NotificationsSection hasBadge={hasBadge} />
  }
}
