/** The way to the page that a list shows, where each page tells only where the next one begins. */
export interface TokenPages {
  /** Of all pages but the first, up to the one that is shown. */
  readonly pageTokens: readonly string[]
  /** How many rows the pages before it had. */
  readonly previousPageSizes: readonly number[]
}

export interface ShownPage {
  readonly nextPageToken: string | null
  readonly rowCount: number
}

export const firstTokenPage: TokenPages = { pageTokens: [], previousPageSizes: [] }

/** One step back, or forward where the service has told how. The first page is 0. */
export function goToTokenPage(pages: TokenPages, page: number, shown: ShownPage): TokenPages {
  const { pageTokens, previousPageSizes } = pages
  const { nextPageToken, rowCount } = shown
  if (page < pageTokens.length) {
    return {
      pageTokens: pageTokens.slice(0, -1),
      previousPageSizes: previousPageSizes.slice(0, -1)
    }
  }
  if (page === pageTokens.length || nextPageToken === null) return pages
  return {
    pageTokens: [...pageTokens, nextPageToken],
    previousPageSizes: [...previousPageSizes, rowCount]
  }
}
