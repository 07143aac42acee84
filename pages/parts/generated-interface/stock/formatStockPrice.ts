const DEFAULT_CURRENCY = "USD"
/** Belongs to no country. */
const FALLBACK_CURRENCY_SYMBOL = "¤"

export function formatStockPrice(
  value: number,
  currency: string = DEFAULT_CURRENCY,
  locale?: string
): string {
  try {
    return new Intl.NumberFormat(locale, {
      style: "currency",
      currency,
      currencyDisplay: "narrowSymbol",
      minimumFractionDigits: 2,
      maximumFractionDigits: 2
    }).format(value)
  } catch {
    // A model made the code up.
    return `${FALLBACK_CURRENCY_SYMBOL}${value.toFixed(2)}`
  }
}

export function getStockCurrencySymbol(
  currency: string = DEFAULT_CURRENCY,
  locale?: string
): string {
  try {
    const parts = new Intl.NumberFormat(locale, {
      style: "currency",
      currency,
      currencyDisplay: "narrowSymbol",
      maximumFractionDigits: 0
    }).formatToParts(0)
    return parts.find(({ type }) => type === "currency")?.value ?? FALLBACK_CURRENCY_SYMBOL
  } catch {
    return FALLBACK_CURRENCY_SYMBOL
  }
}
