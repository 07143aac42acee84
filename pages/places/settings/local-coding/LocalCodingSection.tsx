/*
 * Draws the settings for coding on this computer: keeping it awake, what happens on quitting, the
 * pull request defaults, the security plugin and the storage. The first two get their values from
 * hooks called here, while the others are components that look after themselves. Storage stands
 * outside the group of rows.
 */
import { quitChoices } from "#shared/desktop/code-settings/rpc.ts"
import {
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger,
  SivoSetting
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { DesktopSwitchControl } from "../general/DesktopSwitchControl.tsx"
import { useDesktopSwitch } from "../general/useDesktopSwitch.ts"
import { SettingRow } from "../rows/SettingRow.tsx"
import { OskaSecurityPluginSection } from "./OskaSecurityPluginSection.tsx"
import { PullRequestDefaults } from "./PullRequestDefaults.tsx"
import { StorageSection } from "./storage/StorageSection.tsx"
import { useCodeLocalSettings } from "./useCodeLocalSettings.ts"
import { useQuitChoice } from "./useQuitChoice.ts"

/** How agents work on this computer. */
export function LocalCodingSection() {
  const t = useTranslations("settings.localCoding")
  // useDesktopSwitch reads again whenever it gets another read function. So readKeepAwake should
  // stay the same between renders, or the focus listener would be replaced and the value asked for
  // each time.
  const { readKeepAwake, saveKeepAwake } = useCodeLocalSettings()
  const keepAwake = useDesktopSwitch(readKeepAwake, saveKeepAwake)
  // While the choice is null the select is disabled and shows "ask". It has a value from the first
  // render on, so it is controlled throughout.
  const quit = useQuitChoice()
  return (
    <>
      <SivoSetting>
        <SettingRow
          searchId="localCoding.keepAwake"
          title={t("keepAwake.title")}
          description={t("keepAwake.description")}
        >
          <DesktopSwitchControl {...keepAwake} />
        </SettingRow>
        <SettingRow
          searchId="localCoding.quit"
          title={t("quit.title")}
          description={t("quit.description")}
        >
          <SivoSelect
            value={quit.choice ?? "ask"}
            disabled={quit.choice === null}
            onValueChange={quit.change}
          >
            <SivoSelectTrigger />
            <SivoSelectContent>
              {quitChoices.map((choice) => (
                <SivoSelectItem key={choice} value={choice}>
                  {t(`quit.${choice}`)}
                </SivoSelectItem>
              ))}
            </SivoSelectContent>
          </SivoSelect>
        </SettingRow>
        <PullRequestDefaults />
        <OskaSecurityPluginSection />
      </SivoSetting>
      <StorageSection />
    </>
  )
}
