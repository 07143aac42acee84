/*
 * Describes the shared folders section to the settings: its label, its entries for the search and
 * how to draw it, or null where it is not offered.
 */
import { IconFolderPlus } from "../../../base/design-system/index.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"
import { splitKeywords } from "../sections/splitKeywords.ts"
import type { SettingsSection } from "../SettingsSection.ts"
import { SharedFoldersSection } from "./SharedFoldersSection.tsx"

/** Null where the assistant has no way to this computer. */
export function useSharedFoldersSection(): SettingsSection | null {
  const t = useTranslations("settings.sharedFolders")
  const { desktopApi } = useDesktop()
  const isEnabled = useAppSetting("oskaWorkLocalFolderEnabled").value
  // Both are needed: the desktop API and the app setting. The check stands after the hooks, which
  // must run in the same order on every render.
  if (!desktopApi || !isEnabled) return null
  // The item ids must equal the `searchId` of the row they lead to, as "sharedFolders.readScope"
  // does in the section.
  return {
    id: "shared-folders",
    icon: IconFolderPlus,
    label: t("title"),
    isUnseen: false,
    searchItems: (["readScope", "allowed", "excluded"] as const).map((item) => ({
      id: `sharedFolders.${item}`,
      title: t(`${item}.title`),
      description: t(`${item}.description`),
      keywords: splitKeywords(t(`${item}.keywords`))
    })),
    render: () => <SharedFoldersSection />
  }
}
