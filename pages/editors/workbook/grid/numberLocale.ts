/** How numbers and dates are typed: a language alone says neither which day 3/4 is nor where a comma stands. */
export function getNumberLocale(locale: string, preferred: readonly string[]): string {
  const { language } = new Intl.Locale(locale)
  const own = preferred.find((tag) => new Intl.Locale(tag).language === language)
  const { region } = new Intl.Locale(own ?? locale).maximize()
  return region ? `${language}-${region}` : language
}
