// What the documents of the browser's pages and the main process say to each other.

/** The main process sends the number of its question, and gets the same number with the icons. */
export const BROWSER_FAVICON_METADATA_CHANNEL = "browser:favicon-metadata"
/** The user has pressed a button of the mouse that means the history. */
export const BROWSER_NAVIGATION_CHANNEL = "browser:navigation"

export type BrowserNavigationShortcut = "back" | "forward"

/** A link by which a page names an icon. */
export interface FaviconLinkMetadata {
  readonly href: string
  readonly rel: string
  readonly type: string
  readonly sizes: string
  /** Its media query, if it has one, holds now. */
  readonly mediaMatches: boolean
}

export function isFaviconLinkMetadata(value: unknown): value is FaviconLinkMetadata {
  if (typeof value !== "object" || value === null) return false
  const { href, rel, type, sizes, mediaMatches } = value as Partial<FaviconLinkMetadata>
  return (
    [href, rel, type, sizes].every((text) => typeof text === "string") &&
    typeof mediaMatches === "boolean"
  )
}
