/*
 * Shows the select for the notification mode and, if hasBadge is set, the badge setting beneath
 * it. Both work through useNotificationSettings: a choice goes out as a command, and the select
 * changes when the subscription brings the new settings.
 */
import { notificationModes, type NotificationMode } from "#shared/desktop/notifications/settings.ts"
import {
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger,
  SivoSetting
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SettingRow } from "../rows/SettingRow.tsx"
import { DockBadgeSetting } from "./DockBadgeSetting.tsx"
import { useNotificationSettings } from "./useNotificationSettings.ts"

/** What the desktop tells while the user looks elsewhere. */
export function NotificationsSection({ hasBadge }: { readonly hasBadge: boolean }) {
  const t = useTranslations("settings.notifications.answers")
  const { mode, setMode } = useNotificationSettings()
  // toReversed makes a copy, so the shared notificationModes list keeps its order, where reverse
  // would turn it around in place on each render. Inside that map, mode is the option being drawn
  // and hides the current mode.
  return (
    <SivoSetting>
      <SettingRow
        searchId="notifications.answers"
        title={t("title")}
        description={t("description")}
        className="w-54 max-sm:w-40"
      >
        <SivoSelect value={mode} onValueChange={(chosen) => setMode(chosen as NotificationMode)}>
          <SivoSelectTrigger />
          <SivoSelectContent>
            {notificationModes.toReversed().map((mode) => (
              <SivoSelectItem key={mode} value={mode}>
                {t(mode)}
              </SivoSelectItem>
            ))}
          </SivoSelectContent>
        </SivoSelect>
      </SettingRow>
      {hasBadge && <DockBadgeSetting />}
    </SivoSetting>
  )
}
