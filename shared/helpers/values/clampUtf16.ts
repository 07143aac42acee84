const isHighSurrogate = (unit: number): boolean => unit >= 0xd800 && unit <= 0xdbff
const isLowSurrogate = (unit: number): boolean => unit >= 0xdc00 && unit <= 0xdfff

/** The text's beginning, at most so many UTF-16 units and never half a character. */
export function clampUtf16(value: string, limit: number): string {
  if (limit <= 0) return ""
  if (value.length <= limit) return value
  const isSplit =
    isHighSurrogate(value.charCodeAt(limit - 1)) && isLowSurrogate(value.charCodeAt(limit))
  return value.slice(0, isSplit ? limit - 1 : limit)
}
