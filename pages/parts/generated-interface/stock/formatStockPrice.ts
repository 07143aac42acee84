const DEFAULT_CURRENCY = "USD"
/** Belongs to no country. */
const FALLBACK_CURRENCY_SYMBOL = "¤"

/** Cents, and of what costs less than one as much as tells it from nothing. */
function countFractionDigits(value: number): number {
  const size = Math.abs(value)
  return size > 0 && size < 1 ? Math.min(20, 2 - Math.floor(Math.log10(size))) : 2
}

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
      maximumFractionDigits: countFractionDigits(value)
    }).format(value)
  } catch {
    // A model made the code up.
    return `${FALLBACK_CURRENCY_SYMBOL}${value.toFixed(countFractionDigits(value))}`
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
