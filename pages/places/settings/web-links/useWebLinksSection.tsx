/*
 * Offers a settings section for website links once at least one installed program is known to open
 * them. The list from useWebLinkApps feeds both the search items and, through render, the rows of
 * the setting.
 */
import { IconGlobePointer } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { splitKeywords } from "../sections/splitKeywords.ts"
import type { SettingsSection } from "../SettingsSection.ts"
import { useWebLinkApps } from "./useWebLinkApps.ts"
import { webLinkAppSearchId, WebLinkAppsSetting } from "./WebLinkAppsSetting.tsx"

/** Null where no program is installed that has links of its own. */
export function useWebLinksSection(): SettingsSection | null {
  const t = useTranslations("settings.webLinks")
  const apps = useWebLinkApps()
  // Covers an empty list as well as null, which stands while the request runs and stays after it
  // fails.
  if (!apps?.length) return null
  return {
    id: "webLinks",
    icon: IconGlobePointer,
    label: t("title"),
    isUnseen: false,
    searchItems: apps.map((app) => ({
      id: webLinkAppSearchId(app),
      title: t("app.title", { app: app.name }),
      keywords: splitKeywords(t("keywords"))
    })),
    render: () => <WebLinkAppsSetting apps={apps} />
  }
}
