/*
 * Gives the page its locale from the main process, once on request and again with each change that
 * is announced.
 */
import { I18nChannels } from "#shared/i18n/channels.ts"
import type { I18nBridge } from "#shared/i18n/I18nBridge.ts"

export function createI18nBridge(): I18nBridge {
  return {
    getLocale: () => desktopShell.invoke(I18nChannels.GET_LOCALE) as Promise<string>,
    onLocaleChange: (listener) =>
      desktopShell.on(I18nChannels.LOCALE_CHANGED, ({ data }) => listener(data as string))
  }
}
