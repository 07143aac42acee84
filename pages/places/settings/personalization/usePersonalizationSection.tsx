/*
 * Describes the personalization section to the settings dialog: title, sidebar entry, search items
 * and content. The section itself comes through a dynamic import when it is first drawn, so the
 * title and the search items do not wait for it.
 */
import { lazy } from "react"
import { IconSparkle } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { splitKeywords } from "../sections/splitKeywords.ts"
import { ProfileSidebarMenu, type SettingsDialogSection } from "../SettingsSection.ts"

/** The preview brings everything that answers are drawn with. */
const PersonalizationSection = lazy(async () => ({
  default: (await import("./PersonalizationSection.tsx")).PersonalizationSection
}))

export function usePersonalizationSection(): SettingsDialogSection {
  const t = useTranslations("Personalization")
  // The ids below are repeated as `searchId` in `PersonalizationSection` and have to stay equal.
  return {
    title: t("title"),
    searchItems: [
      {
        id: "personalization.style",
        title: t("style.title"),
        keywords: splitKeywords(t("style.keywords"))
      },
      {
        id: "personalization.custom",
        title: t("custom.title"),
        description: t("custom.description"),
        keywords: splitKeywords(t("custom.keywords"))
      }
    ],
    sidebarItem: {
      label: t("title"),
      icon: IconSparkle,
      menu: ProfileSidebarMenu.Preferences,
      isUnseen: false
    },
    // Suspends until the import has finished, so it needs a `Suspense` boundary above it.
    content: () => <PersonalizationSection />
  }
}
