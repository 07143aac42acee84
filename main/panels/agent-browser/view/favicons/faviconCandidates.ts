import type { FaviconLinkMetadata } from "#shared/desktop/modules/browser/frameMessages.ts"
import { inferFaviconSizeFromUrl, parseSizesAttribute } from "./faviconSize.ts"
import {
  formatRankFromMimeType,
  formatRankFromUrl,
  isSvgFaviconUrl,
  isSvgType,
  type FormatRank
} from "./formatRank.ts"

/** An icon has 16 pixels in the panel, and many screens draw two for each of them. */
const TARGET_FAVICON_SIZE = 32

/** The higher one wins. */
const FaviconQualityRank = { UndersizedRaster: 0, UnknownSize: 1, CrispRaster: 2, Svg: 3 } as const

type FaviconQuality =
  | { readonly kind: "svg"; readonly rank: typeof FaviconQualityRank.Svg }
  | { readonly kind: "unknown-size"; readonly rank: typeof FaviconQualityRank.UnknownSize }
  | {
      readonly kind: "crisp-raster"
      readonly rank: typeof FaviconQualityRank.CrispRaster
      readonly size: number
    }
  | {
      readonly kind: "undersized-raster"
      readonly rank: typeof FaviconQualityRank.UndersizedRaster
      readonly size: number
    }

/** What a page's links say of one address. */
export interface IndexedFaviconMetadata {
  readonly isSvg: boolean
  readonly declaredSize: number | null
  readonly formatRank: FormatRank | null
  readonly mediaMatches: boolean
  readonly isAlternate: boolean
  readonly domIndex: number
}

export interface FaviconCandidate {
  readonly url: string
  readonly mediaMatches: boolean
  readonly quality: FaviconQuality
  readonly isPrimary: boolean
  readonly formatRank: FormatRank
  readonly domIndex: number
  /** Among the icons that may be shown. */
  readonly order: number
}

export function indexFaviconMetadata(
  links: readonly FaviconLinkMetadata[]
): ReadonlyMap<string, IndexedFaviconMetadata> {
  const byAddress = new Map<string, IndexedFaviconMetadata>()
  for (const [domIndex, { href, rel, type, sizes, mediaMatches }] of links.entries()) {
    const known = byAddress.get(href)
    // A page can name one icon several times: what holds now counts.
    if (known && (known.mediaMatches || !mediaMatches)) continue
    byAddress.set(href, {
      isSvg: isSvgType(type) || isSvgFaviconUrl(href),
      declaredSize: parseSizesAttribute(sizes),
      formatRank: formatRankFromMimeType(type),
      mediaMatches,
      isAlternate: rel.toLowerCase().split(/\s+/).includes("alternate"),
      domIndex
    })
  }
  return byAddress
}

export function buildFaviconCandidate(
  url: string,
  order: number,
  meta?: IndexedFaviconMetadata
): FaviconCandidate {
  const isSvg = meta?.isSvg === true || isSvgFaviconUrl(url)
  return {
    url,
    mediaMatches: meta?.mediaMatches ?? true,
    quality: isSvg
      ? { kind: "svg", rank: FaviconQualityRank.Svg }
      : qualityOf(meta?.declaredSize ?? inferFaviconSizeFromUrl(url)),
    isPrimary: !meta?.isAlternate,
    formatRank: meta?.formatRank ?? formatRankFromUrl(url),
    domIndex: meta?.domIndex ?? Number.POSITIVE_INFINITY,
    order
  }
}

function qualityOf(size: number | null): FaviconQuality {
  if (size === null) return { kind: "unknown-size", rank: FaviconQualityRank.UnknownSize }
  return size >= TARGET_FAVICON_SIZE
    ? { kind: "crisp-raster", rank: FaviconQualityRank.CrispRaster, size }
    : { kind: "undersized-raster", rank: FaviconQualityRank.UndersizedRaster, size }
}

/** Sorts the best icon to the front. The first rule that tells two apart decides. */
export function compareFaviconCandidates(a: FaviconCandidate, b: FaviconCandidate): number {
  return (
    Number(b.mediaMatches) - Number(a.mediaMatches) ||
    b.quality.rank - a.quality.rank ||
    compareSizes(a.quality, b.quality) ||
    Number(b.isPrimary) - Number(a.isPrimary) ||
    b.formatRank - a.formatRank ||
    // Two without a place give no number, which decides nothing.
    a.domIndex - b.domIndex ||
    a.order - b.order
  )
}

/** The nearest to what is needed, from either side. */
function compareSizes(a: FaviconQuality, b: FaviconQuality): number {
  if (a.kind === "crisp-raster" && b.kind === "crisp-raster") return a.size - b.size
  if (a.kind === "undersized-raster" && b.kind === "undersized-raster") return b.size - a.size
  return 0
}
