import { useFormatter } from "../../../base/i18n/index.ts"

const K = 1024
const SIZES = ["Bytes", "KB", "MB", "GB", "TB"] as const

type FormatNumber = (
  value: number,
  options: { readonly maximumFractionDigits: number; readonly useGrouping: false }
) => string

export function formatBytes(bytes: number, decimals: number, format: FormatNumber): string {
  if (bytes < 0) return "Invalid size"
  if (bytes === 0) return "0 Bytes"
  let value = bytes
  let unit = 0
  // Step by step: a logarithm may miss a whole step by a hair.
  for (; value >= K && unit < SIZES.length - 1; unit++) value /= K
  return `${format(value, { maximumFractionDigits: decimals, useGrouping: false })} ${SIZES[unit]}`
}

/** Writes sizes of files in the few words that a table has room for. */
export function useFormatBytes(): (bytes: number, decimals?: number) => string {
  const { number } = useFormatter()
  return (bytes, decimals = 2) => formatBytes(bytes, decimals, number)
}
