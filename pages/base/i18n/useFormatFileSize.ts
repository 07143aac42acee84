import { useFormatter } from "./index.ts"

const units = ["byte", "kilobyte", "megabyte", "gigabyte"] as const

/** Writes a size in bytes as people say it: "1.4 MB". */
export function useFormatFileSize(): (bytes: number) => string {
  const format = useFormatter()
  return (bytes) => {
    const step = Math.min(Math.max(0, Math.floor(Math.log10(bytes || 1) / 3)), units.length - 1)
    return format.number(bytes / 1000 ** step, {
      style: "unit",
      unit: units[step] ?? "byte",
      unitDisplay: step > 0 ? "short" : "long",
      maximumFractionDigits: step > 1 ? 1 : 0
    })
  }
}
