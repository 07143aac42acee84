import { IconBell } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { splitKeywords } from "../sections/splitKeywords.ts"
import type { SettingsSection } from "../SettingsSection.ts"
import { NotificationsSection } from "./NotificationsSection.tsx"

export function useNotificationsSection(): SettingsSection {
  const t = useTranslations("settings.notifications")
  return {
    id: "notifications",
    icon: IconBell,
    label: t("title"),
    isUnseen: false,
    searchItems: [
      {
        id: "notifications.answers",
        title: t("answers.title"),
        description: t("answers.description"),
        keywords: splitKeywords(t("answers.keywords"))
      }
    ],
    render: () => <NotificationsSection />
  }
}
