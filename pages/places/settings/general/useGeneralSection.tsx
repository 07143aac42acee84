/*
 * Describes the general section for the settings: its label and icon, what a search can find in
 * it, and how it is drawn. The ids of the search items are the same as the searchId of the rows in
 * GeneralSection, so both must change together.
 */
import { IconWindow } from "../../../base/design-system/index.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { splitKeywords } from "../sections/splitKeywords.ts"
import type { SettingsSection } from "../SettingsSection.ts"
import { GeneralSection } from "./GeneralSection.tsx"

/** Null where the app can neither be in a tray nor start by itself. */
export function useGeneralSection(): SettingsSection | null {
  const t = useTranslations("settings.general")
  const { desktopApi, isLinux } = useDesktop()
  // Stands after the hooks, so that they run in the same order in each render.
  if (!desktopApi || !isLinux) return null
  return {
    id: "general",
    icon: IconWindow,
    label: t("title"),
    isUnseen: false,
    searchItems: [
      {
        id: "general.openAtLogin",
        title: t("openAtLogin.title"),
        description: t("openAtLogin.description"),
        keywords: splitKeywords(t("openAtLogin.keywords"))
      },
      {
        id: "general.trayIcon",
        title: t("trayIcon.title"),
        description: t("trayIcon.description"),
        keywords: splitKeywords(t("trayIcon.keywords"))
      }
    ],
    // Gives an element, so the hooks of GeneralSection belong to that component and not to the
    // caller of render.
    render: () => <GeneralSection />
  }
}
