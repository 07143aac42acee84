/** Regions that have a name and a code of two letters, but are no country. */
const notCountries = new Set(["EU", "EZ", "QO", "UN", "XA", "XB", "ZZ"])

/** The country's name in a language; null for a code that no country has. */
export function getCountryFromISO3166(code: string | undefined, locale = "en"): string | null {
  if (!code || !/^[A-Z]{2}$/.test(code) || notCountries.has(code)) return null
  return new Intl.DisplayNames([locale], { type: "region", fallback: "none" }).of(code) ?? null
}
