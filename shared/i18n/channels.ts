export const I18nChannels = {
  /** Request: the tag of the user's language. */
  GET_LOCALE: "i18n:get-locale",
  /** Event: the tag of another language. */
  LOCALE_CHANGED: "i18n:locale-changed"
} as const
