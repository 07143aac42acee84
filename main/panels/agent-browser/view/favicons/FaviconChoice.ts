import {
  isFaviconLinkMetadata,
  type FaviconLinkMetadata
} from "#shared/desktop/modules/browser/frameMessages.ts"
import { allowedBrowserFavicons, selectBrowserFavicon } from "./selectBrowserFavicon.ts"

interface Lookup {
  readonly generation: number
  readonly pageUrl: string
  readonly allowedUrls: readonly string[]
}

/** The icon that the panel shows for a page, from one page to the next. */
export class FaviconChoice {
  #selected: string | null = null
  /** Grows with each new choice, so that a late answer is known by its number. */
  #generation = 0
  /** Of the page that is being left. */
  #before: { readonly url: string; readonly favicon: string | null } | null = null
  #lookup: Lookup | null = null

  get selected(): string | null {
    return this.#selected
  }

  /** Another document is on its way. */
  leave(pageUrl: string): void {
    this.#before ??= { url: pageUrl, favicon: this.#selected }
    this.#choose(null)
  }

  /** The load is over. A page that came back, or was never left, has its icon again. */
  settle(pageUrl: string): void {
    if (this.#selected === null && this.#before?.url === pageUrl) this.#choose(this.#before.favicon)
    this.#before = null
  }

  /** The page names its icons. Gives a number to ask it by for more, or null when there is no choice. */
  offer(pageUrl: string, urls: readonly string[]): number | null {
    const allowedUrls = allowedBrowserFavicons(pageUrl, urls)
    this.#choose(selectBrowserFavicon(allowedUrls))
    if (allowedUrls.length < 2) return null
    this.#lookup = { generation: this.#generation, pageUrl, allowedUrls }
    return this.#generation
  }

  /** What the page says of its icons. False when the choice stays as it was. */
  learn(pageUrl: string, generation: unknown, links: unknown): boolean {
    const lookup = this.#lookup
    if (!lookup || lookup.generation !== generation) return false
    this.#lookup = null
    const metadata = parseFaviconLinkMetadata(links)
    if (metadata.length === 0) return false
    const allowedUrls =
      pageUrl === lookup.pageUrl
        ? lookup.allowedUrls
        : allowedBrowserFavicons(pageUrl, lookup.allowedUrls)
    const selected = selectBrowserFavicon(allowedUrls, metadata)
    const isOther = selected !== this.#selected
    this.#selected = selected
    return isOther
  }

  #choose(favicon: string | null): void {
    this.#generation++
    this.#lookup = null
    this.#selected = favicon
  }
}

const parseFaviconLinkMetadata = (links: unknown): readonly FaviconLinkMetadata[] =>
  Array.isArray(links) ? links.filter(isFaviconLinkMetadata) : []
