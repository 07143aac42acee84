/** In the user's language, or else in English. */
export const getLocalizedText = (texts: Readonly<Record<string, string>>, locale: string): string =>
  texts[locale] || texts["en"] || ""
