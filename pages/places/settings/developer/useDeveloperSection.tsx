import { IconCode } from "../../../base/design-system/index.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SettingsSearchTarget } from "../rows/SettingsSearchTarget.tsx"
import { splitKeywords } from "../sections/splitKeywords.ts"
import type { SettingsSection } from "../SettingsSection.ts"
import { QueryCacheInspector } from "./QueryCacheInspector.tsx"

const queryCacheId = "developer.queryCache"

/** Null in a plain browser, which shares no queries. */
export function useDeveloperSection(): SettingsSection | null {
  const t = useTranslations("settings.developer")
  const { isDesktop } = useDesktop()
  if (!isDesktop) return null
  return {
    id: "developer",
    icon: IconCode,
    label: t("title"),
    isUnseen: false,
    searchItems: [
      {
        id: queryCacheId,
        title: t("queryCache.title"),
        description: t("queryCache.description"),
        keywords: splitKeywords(t("queryCache.keywords"))
      }
    ],
    render: () => (
      <SettingsSearchTarget searchId={queryCacheId}>
        <QueryCacheInspector />
      </SettingsSearchTarget>
    )
  }
}
