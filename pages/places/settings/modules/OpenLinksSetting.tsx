/*
 * Draws the select for where web links open and binds it to a locally synced store: the value
 * shown comes from the store, and a choice is written back to it. While the store holds no choice
 * the default target is shown, but it is not saved.
 */
import {
  browserOpenLinksSettingsStore,
  DEFAULT_OPEN_LINKS_TARGET,
  openLinksTargets
} from "#shared/desktop/links/open-links/openLinksTarget.ts"
import {
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger
} from "../../../base/design-system/index.ts"
import { useLocalSyncedStore } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SettingRow } from "../rows/SettingRow.tsx"

/**
 * Shared with useModuleSections, so that the search item and this row have the same id.
 */
export const openLinksSearchId = "browser.openLinks"

/** Whether web links open beside the conversation or in the user's own browser. */
export function OpenLinksSetting() {
  const t = useTranslations("settings.openLinks")
  const { value, setItem } = useLocalSyncedStore(browserOpenLinksSettingsStore)
  return (
    <SettingRow
      searchId={openLinksSearchId}
      title={t("title")}
      description={t("description")}
      className="w-54 max-sm:w-40"
    >
      <SivoSelect
        value={value.openLinksIn ?? DEFAULT_OPEN_LINKS_TARGET}
        onValueChange={(choice) => {
          // Looking the choice up in the list narrows it to a known target. A string that is not
          // in the list gives undefined and is not stored.
          const openLinksIn = openLinksTargets.find((target) => target === choice)
          if (openLinksIn) setItem({ openLinksIn })
        }}
      >
        <SivoSelectTrigger />
        <SivoSelectContent>
          {openLinksTargets.map((target) => (
            <SivoSelectItem key={target} value={target}>
              {t(target)}
            </SivoSelectItem>
          ))}
        </SivoSelectContent>
      </SivoSelect>
    </SettingRow>
  )
}
