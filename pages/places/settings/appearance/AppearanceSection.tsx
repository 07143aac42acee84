/*
 * Lays out the appearance settings as three parts in one group: theme, text size and language.
 * Each control inside reads and writes its own setting, so this component holds no state and
 * passes no values down. The search ids are the strings that useAppearanceSection lists, and a
 * changed id has to change in both places.
 */
import { SivoSetting } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SettingRow } from "../rows/SettingRow.tsx"
import { SettingsSearchTarget } from "../rows/SettingsSearchTarget.tsx"
import { LanguageSelect } from "./LanguageSelect.tsx"
import { TextSizeField } from "./TextSizeField.tsx"
import { ThemePicker } from "./ThemePicker.tsx"

/** How the app looks and which language it speaks. */
export function AppearanceSection() {
  // Serves the titles and descriptions of the two rows alone; the pickers load their own texts.
  const t = useTranslations("settings.appearance")
  return (
    <SivoSetting>
      <SettingsSearchTarget searchId="appearance.theme">
        <ThemePicker />
      </SettingsSearchTarget>
      <SettingRow
        searchId="appearance.textSize"
        title={t("textSize.title")}
        description={t("textSize.description")}
      >
        <TextSizeField />
      </SettingRow>
      <SettingRow
        searchId="appearance.language"
        title={t("language.title")}
        description={t("language.description")}
        className="w-54 max-sm:w-40"
      >
        <LanguageSelect />
      </SettingRow>
    </SivoSetting>
  )
}
