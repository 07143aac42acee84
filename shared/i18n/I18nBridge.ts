/** The user's language, as every page of the app finds it at `window.__I18N__`. */
export interface I18nBridge {
  /** A language tag, such as "de-CH". */
  readonly getLocale: () => Promise<string>
  /** Gives the function that removes the listener. */
  readonly onLocaleChange: (listener: (locale: string) => void) => () => void
}
