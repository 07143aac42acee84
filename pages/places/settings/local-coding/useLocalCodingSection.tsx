/*
 * Builds the settings entry for local coding: its label, its icon, its search items and the
 * function that renders the section. The search items come from two fixed names, the list of pull
 * request defaults and two single entries, with their texts looked up by key in two translation
 * namespaces.
 */
import { IconCode } from "../../../base/design-system/index.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"
import { splitKeywords } from "../sections/splitKeywords.ts"
import type { SettingsSection } from "../SettingsSection.ts"
import { LocalCodingSection } from "./LocalCodingSection.tsx"
import { pullRequestDefaults } from "./usePullRequestDefaults.ts"

/** Null where agents don't work on this computer. */
export function useLocalCodingSection(): SettingsSection | null {
  const t = useTranslations("settings.localCoding")
  const storage = useTranslations("settings.local_coding.storage")
  const { desktopApi } = useDesktop()
  const isEnabled = useAppSetting("oskaCodeLocalEnabled").value
  // The hooks all stand above this return, because React needs the same hooks in the same order on
  // every render.
  if (!desktopApi || !isEnabled) return null
  // pullRequestDefaults is the list that usePullRequestDefaults maps over too, so a name added
  // there gets a search item here and needs a title, a description and keywords under
  // pullRequests.
  return {
    id: "local-coding",
    icon: IconCode,
    label: t("title"),
    isUnseen: false,
    searchItems: [
      ...(["keepAwake", "quit"] as const).map((item) => ({
        id: `localCoding.${item}`,
        title: t(`${item}.title`),
        description: t(`${item}.description`),
        keywords: splitKeywords(t(`${item}.keywords`))
      })),
      ...pullRequestDefaults.map((name) => ({
        id: `localCoding.${name}`,
        title: t(`pullRequests.${name}.title`),
        description: t(`pullRequests.${name}.description`),
        keywords: splitKeywords(t(`pullRequests.${name}.keywords`))
      })),
      {
        id: "localCoding.securityPlugin",
        title: t("securityPlugin.title"),
        description: t("securityPlugin.description"),
        keywords: splitKeywords(t("securityPlugin.keywords"))
      },
      {
        id: "localCoding.storage",
        title: storage("title"),
        description: storage("description"),
        keywords: splitKeywords(storage("keywords"))
      }
    ],
    render: () => <LocalCodingSection />
  }
}
