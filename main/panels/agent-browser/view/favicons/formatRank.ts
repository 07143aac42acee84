/** How well a format does for an icon: the higher one wins. */
export const FormatRank = { Other: 0, Ico: 1, ModernRaster: 2 } as const
/**
 * The union 0 | 1 | 2, so ranks can be subtracted when candidates are compared.
 */
export type FormatRank = (typeof FormatRank)[keyof typeof FormatRank]

const ranksOfTypes: ReadonlyMap<string, FormatRank> = new Map([
  ["image/png", FormatRank.ModernRaster],
  ["image/webp", FormatRank.ModernRaster],
  ["image/avif", FormatRank.ModernRaster],
  ["image/x-icon", FormatRank.Ico],
  ["image/vnd.microsoft.icon", FormatRank.Ico]
])

/** Null when nothing is declared. */
export function formatRankFromMimeType(type: string): FormatRank | null {
  // Parameters aren't cut off: "image/png; q=1" would rank as `Other`.
  const name = type.trim().toLowerCase()
  return name === "" ? null : (ranksOfTypes.get(name) ?? FormatRank.Other)
}

export function formatRankFromUrl(address: string): FormatRank {
  const url = URL.parse(address)
  if (!url) return FormatRank.Other
  if (url.protocol === "data:") {
    // "data:,a" names no type, which gives null and so ends as `Other`.
    return formatRankFromMimeType(dataTypeOf(url)) ?? FormatRank.Other
  }
  // The path leaves out query and fragment, so "/A.WEBP?b" still counts as WebP.
  const path = url.pathname.toLowerCase()
  if (/\.(?:png|webp|avif)$/.test(path)) return FormatRank.ModernRaster
  return path.endsWith(".ico") ? FormatRank.Ico : FormatRank.Other
}

/**
 * An address that can't be parsed is no SVG.
 */
export function isSvgFaviconUrl(address: string): boolean {
  const url = URL.parse(address)
  if (url?.protocol === "data:") return isSvgType(dataTypeOf(url))
  return url?.pathname.toLowerCase().endsWith(".svg") ?? false
}

export const isSvgType = (type: string): boolean => type.trim().toLowerCase() === "image/svg+xml"

/**
 * Takes what stands before the first semicolon or comma: "image/png;base64,AA" gives "image/png",
 * and ",a" gives an empty string.
 */
const dataTypeOf = ({ pathname }: URL): string => pathname.split(/[;,]/, 1)[0] ?? ""
