import { SivoSwitch } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SettingRow } from "../rows/SettingRow.tsx"
import { usePullRequestDefaults } from "./usePullRequestDefaults.ts"

/** What new sessions let happen to their pull requests. In a session it can be changed for each. */
export function PullRequestDefaults() {
  const t = useTranslations("settings.localCoding.pullRequests")
  return usePullRequestDefaults().map(({ name, isOn, isLocked, change }) => (
    <SettingRow
      key={name}
      searchId={`localCoding.${name}`}
      title={t(`${name}.title`)}
      description={isLocked ? t("locked") : t(`${name}.description`)}
    >
      <SivoSwitch checked={isOn} disabled={isLocked} onCheckedChange={change} />
    </SettingRow>
  ))
}
