import type { NotificationsRpcs } from "#shared/desktop/notifications/rpc.ts"
import { SivoSetting, SivoSwitch } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useRpcRuntime, useSuspenseSubscription } from "../../../base/rpc/index.ts"
import { SettingRow } from "../rows/SettingRow.tsx"

/** What the desktop tells while the user looks elsewhere. */
export function NotificationsSection() {
  const t = useTranslations("settings.notifications")
  const runtime = useRpcRuntime<typeof NotificationsRpcs>()
  const { mode } = useSuspenseSubscription(runtime, "notifications.settings")
  return (
    <SivoSetting>
      <SettingRow
        searchId="notifications.answers"
        title={t("answers.title")}
        description={t("answers.description")}
      >
        <SivoSwitch
          checked={mode === "all"}
          onCheckedChange={(isOn) =>
            void runtime.command("notifications.setMode", { mode: isOn ? "all" : "none" })
          }
        />
      </SettingRow>
    </SivoSetting>
  )
}
