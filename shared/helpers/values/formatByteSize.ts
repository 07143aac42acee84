/** Steps of a thousand, as disks count. */
const UNITS = ["byte", "kilobyte", "megabyte", "gigabyte", "terabyte"] as const

interface SizeFormat {
  readonly style: "unit"
  readonly unit: (typeof UNITS)[number]
  readonly unitDisplay: "short" | "long"
  readonly maximumFractionDigits: number
}
type FormatNumber = (value: number, options: SizeFormat) => string

/** Writes a size in bytes as people say it: "1.4 MB", "12 MB". In English, unless somebody else writes numbers. */
export function formatByteSize(bytes: number, format: FormatNumber = formatEnglish): string {
  const step = Math.min(Math.max(0, Math.floor(Math.log10(bytes || 1) / 3)), UNITS.length - 1)
  const value = bytes / 1000 ** step
  return format(value, {
    style: "unit",
    unit: UNITS[step] ?? "byte",
    unitDisplay: step > 0 ? "short" : "long",
    maximumFractionDigits: step > 0 && value < 10 ? 1 : 0
  })
}

function formatEnglish(value: number, options: SizeFormat): string {
  return new Intl.NumberFormat("en", options).format(value)
}
