/** Steps of a thousand, as disks count. */
const BYTE_UNITS = ["byte", "kilobyte", "megabyte", "gigabyte", "terabyte"] as const

/** A size in few letters, such as "1.5 kB" or "12 MB". */
export function formatBytes(bytes: number, locale: string): string {
  const steps = bytes < 1000 ? 0 : Math.floor(Math.log10(bytes) / 3)
  const exponent = Math.min(steps, BYTE_UNITS.length - 1)
  const value = bytes / 1000 ** exponent
  return new Intl.NumberFormat(locale, {
    style: "unit",
    unit: BYTE_UNITS[exponent]!,
    unitDisplay: exponent > 0 ? "short" : "long",
    maximumFractionDigits: value < 10 && exponent > 0 ? 1 : 0
  }).format(value)
}
