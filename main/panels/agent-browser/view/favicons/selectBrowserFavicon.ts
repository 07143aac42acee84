import { browserPanelFavicon } from "#shared/desktop/links/index.ts"
import type { FaviconLinkMetadata } from "#shared/desktop/modules/browser/frameMessages.ts"
import {
  buildFaviconCandidate,
  compareFaviconCandidates,
  indexFaviconMetadata
} from "./faviconCandidates.ts"

/** Those of a page's icons that the panel may show, each once. */
export function allowedBrowserFavicons(
  pageUrl: string,
  urls: readonly string[]
): readonly string[] {
  return [...new Set(urls)].filter((url) => browserPanelFavicon(pageUrl, url) !== null)
}

/** The icon that looks best in the panel. */
export function selectBrowserFavicon(
  allowedUrls: readonly string[],
  metadata: readonly FaviconLinkMetadata[] = []
): string | null {
  if (allowedUrls.length < 2) return allowedUrls[0] ?? null
  const known = indexFaviconMetadata(metadata)
  const [best] = allowedUrls
    .map((url, order) => buildFaviconCandidate(url, order, known.get(url)))
    .toSorted(compareFaviconCandidates)
  return best?.url ?? null
}
