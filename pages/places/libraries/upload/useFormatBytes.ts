import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"

const K = 1024
const UNITS = ["bytes", "kilobytes", "megabytes", "gigabytes", "terabytes"] as const

type FormatNumber = (
  value: number,
  options: { readonly maximumFractionDigits: number; readonly useGrouping: false }
) => string

/** In the person's language. */
type SizeWords = (word: (typeof UNITS)[number] | "invalid") => string

export function formatBytes(
  bytes: number,
  decimals: number,
  format: FormatNumber,
  say: SizeWords
): string {
  if (bytes < 0) return say("invalid")
  let value = bytes
  let unit = 0
  // Step by step: a logarithm may miss a whole step by a hair.
  for (; value >= K && unit < UNITS.length - 1; unit++) value /= K
  const number = format(value, { maximumFractionDigits: decimals, useGrouping: false })
  return `${number} ${say(UNITS[unit]!)}`
}

/** Writes sizes of files in the few words that a table has room for. */
export function useFormatBytes(): (bytes: number, decimals?: number) => string {
  const { number } = useFormatter()
  const t = useTranslations("Libraries.size")
  return (bytes, decimals = 2) => formatBytes(bytes, decimals, number, t)
}
