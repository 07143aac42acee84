/*
 * Describes the appearance section to the settings dialog: its label and icon, what the search can
 * find, and how to render it. The ids in searchItems are the searchId strings used in
 * AppearanceSection, which is how a search result and its row belong together.
 */
import { IconBrightnessIncrease } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { splitKeywords } from "../sections/splitKeywords.ts"
import type { SettingsSection } from "../SettingsSection.ts"
import { AppearanceSection } from "./AppearanceSection.tsx"

export function useAppearanceSection(): SettingsSection {
  // Also reaches into the nested texts of the three settings, so the search finds them under the
  // titles that the section shows.
  const t = useTranslations("settings.appearance")
  return {
    id: "appearance",
    icon: IconBrightnessIncrease,
    label: t("title"),
    isUnseen: false,
    searchItems: [
      {
        id: "appearance.theme",
        title: t("theme.title"),
        keywords: [t("theme.light"), t("theme.dark"), ...splitKeywords(t("theme.keywords"))]
      },
      {
        id: "appearance.textSize",
        title: t("textSize.title"),
        description: t("textSize.description"),
        keywords: splitKeywords(t("textSize.keywords"))
      },
      {
        id: "appearance.language",
        title: t("language.title"),
        description: t("language.description"),
        keywords: splitKeywords(t("language.keywords"))
      }
    ],
    // The section's component, with its own hooks, comes into being only when this is rendered.
    render: () => <AppearanceSection />
  }
}
