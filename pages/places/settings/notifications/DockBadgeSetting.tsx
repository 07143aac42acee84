/*
 * Draws the select for the icon's number, with the value and the setter taken from
 * useNotificationSettings. The modes on offer depend on whether the account has the code tab.
 */
import type { DockBadgeMode } from "#shared/desktop/notifications/settings.ts"
import {
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"
import { SettingRow } from "../rows/SettingRow.tsx"
import { useNotificationSettings } from "./useNotificationSettings.ts"

/** What the number on the app's icon counts. */
export function DockBadgeSetting() {
  const t = useTranslations("settings.notifications.badge")
  const { dockBadgeMode, setDockBadgeMode } = useNotificationSettings()
  // Without coding nobody asks, and the number is that of the chats.
  const hasAgents = useAppSetting("codeTabEnabled").value
  const modes = hasAgents ? (["unread", "asks", "none"] as const) : (["unread", "none"] as const)
  // A stored mode that is not on offer shows as "unread" and stays stored as it is: with "asks"
  // stored and no agents, find gives undefined and the fallback applies. The cast below holds
  // because the items are made from modes alone.
  return (
    <SettingRow
      searchId="notifications.badge"
      title={t("title")}
      description={t("description")}
      className="w-54 max-sm:w-40"
    >
      <SivoSelect
        value={modes.find((mode) => mode === dockBadgeMode) ?? "unread"}
        onValueChange={(mode) => setDockBadgeMode(mode as DockBadgeMode)}
      >
        <SivoSelectTrigger />
        <SivoSelectContent>
          {modes.map((mode) => (
            <SivoSelectItem key={mode} value={mode}>
              {t(mode)}
            </SivoSelectItem>
          ))}
        </SivoSelectContent>
      </SivoSelect>
    </SettingRow>
  )
}
