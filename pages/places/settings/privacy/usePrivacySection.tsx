/*
 * Describes the privacy section to the settings dialog: title, sidebar entry, search items and
 * content. The admin permission is read here and decides both whether the search lists the
 * telemetry setting and whether the section draws it. The two thus agree, and the search does not
 * offer a row that is absent.
 */
import { IconLock } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { usePermission } from "../../../service/account/index.ts"
import { splitKeywords } from "../sections/splitKeywords.ts"
import { ProfileSidebarMenu, type SettingsDialogSection } from "../SettingsSection.ts"
import { PrivacySection } from "./PrivacySection.tsx"

/** Who else learns from conversations. */
export function usePrivacySection(): SettingsDialogSection {
  const t = useTranslations("Personalization.privacy")
  // An undefined permission counts as not being an admin, so the telemetry parts stay out until it
  // is known to be true.
  const [isAdmin = false] = usePermission(["workspace", "access_admin"])
  return {
    title: t("title"),
    searchItems: [
      {
        id: "privacy.training",
        title: t("training.title"),
        description: t("training.description"),
        keywords: splitKeywords(t("training.keywords"))
      },
      ...(isAdmin
        ? [
            {
              id: "privacy.telemetry",
              title: t("otelInstrumentationEnabled.title"),
              description: t("otelInstrumentationEnabled.description"),
              keywords: splitKeywords(t("otelInstrumentationEnabled.keywords"))
            }
          ]
        : [])
    ],
    sidebarItem: {
      label: t("title"),
      icon: IconLock,
      menu: ProfileSidebarMenu.Privacy,
      isUnseen: false
    },
    content: () => <PrivacySection isAdmin={isAdmin} />
  }
}
