/*
 * Turns references and web search results into plain objects that cards and lists of sources can
 * draw. For a reference, the host, the address and the display name are worked out separately; the
 * function for the display name is handed in, because it comes from a hook and this code is none.
 */
import type { MouseEvent } from "react"
import type { MessageReference } from "#shared/records/chat/index.ts"
import {
  getReferenceHref,
  getUrlHostname,
  isAFP,
  mapSourceToHostname,
  readText
} from "./referenceLinks.ts"
import type { GetReferenceSourceDisplayName } from "./referenceSource.ts"

export interface LinkCardItem {
  readonly title: string
  /**
   * For AFP, the memories, the knowledge base and the document library this holds the source's
   * name instead of a host.
   */
  readonly hostname: string
  /** Empty when the source has none. */
  readonly sourceDisplayName: string
  readonly href: string | undefined
  readonly date: string | undefined
  readonly thumbnailUrl: string | undefined
  readonly onClick: (event: MouseEvent) => void
}

/** Null for what no card can be made of. */
export function mapRagResultToLinkCardItem({
  ragResult,
  onClickAFPArticle,
  getReferenceSourceDisplayName
}: {
  readonly ragResult: MessageReference | null | undefined
  /** Opens such an article: it has no address. */
  readonly onClickAFPArticle?: (event: MouseEvent, reference: MessageReference) => void
  readonly getReferenceSourceDisplayName: GetReferenceSourceDisplayName
}): LinkCardItem | null {
  if (!ragResult) return null
  const { title, date, metadata } = ragResult
  const hostname = mapSourceToHostname(ragResult)
  // The host is null when the source has no name of its own and no address that can be parsed. A
  // title alone makes no card.
  if (!title || !hostname) return null
  return {
    title,
    hostname,
    sourceDisplayName: getReferenceSourceDisplayName(ragResult),
    href: getReferenceHref(ragResult) ?? undefined,
    date,
    thumbnailUrl: readText(metadata, "thumbnail"),
    // Set on each card, but it acts for AFP alone, whose `href` is undefined. Other cards rely on
    // their link.
    onClick: (event) => {
      if (isAFP(ragResult)) onClickAFPArticle?.(event, ragResult)
    }
  }
}

export interface WebSearchResult {
  readonly title: string
  readonly url: string
  readonly description?: string | undefined
}

/** A result of a web search as lists of sources show it. */
export function toSourceListItem({ title, url, description }: WebSearchResult) {
  // An address that cannot be parsed still gives an item: the display name is then empty and
  // `hostname` undefined, while `href` keeps the address as it came.
  const hostname = getUrlHostname(url)
  return {
    title,
    sourceDisplayName: hostname ?? "",
    content: description,
    href: url,
    hostname: hostname ?? undefined,
    isSelectable: true,
    isOpenable: true,
    source: "web"
  } as const
}
