/*
 * Draws a row for the security plugin from what useOskaSecurityPlugin reports. The row explains
 * the state of the plugin and offers a switch, a button for another try, or neither.
 */
import { SivoButton, SivoSwitch } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SettingRow } from "../rows/SettingRow.tsx"
import { useOskaSecurityPlugin } from "./useOskaSecurityPlugin.ts"

/** The plugin that looks for risky changes. Nothing where the runtime has none. */
export function OskaSecurityPluginSection() {
  const t = useTranslations("settings.localCoding.securityPlugin")
  const { plugin, status, load, change } = useOskaSecurityPlugin()
  // A failed load keeps the row even without a plugin, since the button for another try is there.
  if (status !== "load_failed" && (!plugin || plugin.status === "not_loaded")) return null
  // A replaced plugin, for example, is described with its root and gets no switch, as only
  // "loaded" has one. After a failed save this text gives way to "notSaved".
  const description =
    status === "load_failed" || !plugin
      ? t("unreadable")
      : plugin.status === "replaced"
        ? t("replaced", { root: plugin.root })
        : t(plugin.status === "rejected" ? "rejected" : "description")
  return (
    <SettingRow
      searchId="localCoding.securityPlugin"
      title={t("title")}
      description={status === "save_failed" ? t("notSaved") : description}
    >
      {status === "load_failed" ? (
        <SivoButton onClick={load}>{t("tryAgain")}</SivoButton>
      ) : (
        plugin?.status === "loaded" && (
          <SivoSwitch
            checked={plugin.enabled}
            disabled={plugin.locked || status === "saving"}
            onCheckedChange={change}
          />
        )
      )}
    </SettingRow>
  )
}
