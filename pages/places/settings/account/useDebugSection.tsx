/*
 * Describes the debug page of the settings dialog, or gives null when debugging isn't enabled for
 * the session. The page has one search item that covers both of its parts.
 */
import { IconWrench } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  DebugCompletion,
  DebugSettings,
  useAuthenticatedSession,
  useIsDebugEnabled
} from "../../../service/account/index.ts"
import { SettingsSearchTarget } from "../rows/SettingsSearchTarget.tsx"
import { splitKeywords } from "../sections/splitKeywords.ts"
import { ProfileSidebarMenu, type SettingsDialogSection } from "../SettingsSection.ts"

/** What the service has set, for its makers and the administrators; null for all others. */
export function useDebugSection(): SettingsDialogSection | null {
  const t = useTranslations("Shared.Account.debug")
  const { session } = useAuthenticatedSession()
  // The hooks stand before this return so that they run on each render; a new one has to go above
  // it as well.
  if (!useIsDebugEnabled(session)) return null
  // Shared by the search item and the target around the content, so the two can't drift apart.
  const id = "debug.settings"
  return {
    title: t("title"),
    searchItems: [{ id, title: t("title"), keywords: splitKeywords(t("keywords")) }],
    sidebarItem: {
      label: t("title"),
      icon: IconWrench,
      menu: ProfileSidebarMenu.Application,
      section: "debug",
      isUnseen: false
    },
    content: () => (
      <SettingsSearchTarget searchId={id}>
        <DebugCompletion />
        <DebugSettings />
      </SettingsSearchTarget>
    )
  }
}
