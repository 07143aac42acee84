import type { App } from "#desktop-shell"
import { I18nChannels } from "#shared/i18n/channels.ts"

/** Tells pages the user's language. It is no secret, so every page of the app may ask. */
export function setupI18nIPC(app: App): void {
  const { appearance, channels } = app
  channels.handle(I18nChannels.GET_LOCALE, () => appearance.locale)
  appearance.on("locale", (locale) => {
    for (const { page } of app.windows) page.mainFrame?.post(I18nChannels.LOCALE_CHANGED, locale)
  })
}
