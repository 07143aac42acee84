/*
 * Offers the system's language and every supported locale in one select, kept in the shared
 * language store. No stored locale means that the system decides, which the select shows as its
 * own choice.
 */
import { languageStore } from "#shared/i18n/languageStore.ts"
import { isLocale, LOCALES } from "#shared/i18n/locales.ts"
import {
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger
} from "../../../base/design-system/index.ts"
import { useLocalSyncedStore } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/**
 * Stands in the select for "nothing stored"; it is never written to the store.
 */
const asSystem = "system"

export function LanguageSelect() {
  const t = useTranslations("settings.appearance.language")
  const { value, setItem, removeItem } = useLocalSyncedStore(languageStore)
  // "system" is no locale, so choosing it removes the stored item.
  const choose = (choice: string) => (isLocale(choice) ? setItem(choice) : removeItem())
  return (
    <SivoSelect value={value ?? asSystem} onValueChange={choose}>
      <SivoSelectTrigger />
      <SivoSelectContent>
        <SivoSelectItem value={asSystem}>{t("system")}</SivoSelectItem>
        {LOCALES.map((locale) => (
          <SivoSelectItem key={locale} value={locale} lang={locale}>
            {ownNameOf(locale)}
          </SivoSelectItem>
        ))}
      </SivoSelectContent>
    </SivoSelect>
  )
}

/** Whoever looks for their language may not read the one that is shown. */
function ownNameOf(locale: string): string {
  // Asks each locale for its name in itself: "fr" gives "français", which the next line turns into
  // "Français".
  const name = new Intl.DisplayNames(locale, { type: "language" }).of(locale) ?? locale
  return name.charAt(0).toLocaleUpperCase(locale) + name.slice(1)
}
