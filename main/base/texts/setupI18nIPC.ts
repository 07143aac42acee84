import type { App } from "#desktop-shell"
import type { LocalSyncedStoreRuntime } from "#shared/desktop/synced-store/index.ts"
import { I18nChannels } from "#shared/i18n/channels.ts"
import { languageStore } from "#shared/i18n/languageStore.ts"
import { speakLanguage } from "./translate.ts"

/**
 * Speaks the user's language, their own choice before that of the system, and tells pages of it. It
 * is no secret, so every page of the app may ask.
 */
export function setupI18nIPC(app: App, { getLocalSyncedStore }: LocalSyncedStoreRuntime): void {
  const { appearance, channels } = app
  const language = getLocalSyncedStore(languageStore)
  const readLocale = (): string => language.getItem() ?? appearance.locale
  channels.handle(I18nChannels.GET_LOCALE, readLocale)

  let spoken = readLocale()
  void speakLanguage(spoken)
  const follow = (): void => {
    const locale = readLocale()
    if (locale === spoken) return
    spoken = locale
    void speakLanguage(locale)
    for (const { page } of app.windows) page.mainFrame?.post(I18nChannels.LOCALE_CHANGED, locale)
  }
  appearance.on("locale", follow)
  language.subscribe(follow)
}
