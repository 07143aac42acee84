/** How many places were found, and which of them is shown, from 1. */
export interface FoundInPage {
  readonly activeMatchOrdinal: number
  readonly matches: number
}

export interface PageSearch {
  readonly text: string
  /** To the place before the current one. */
  readonly isBackwards?: boolean
}

/** A page over the window's own, as far as a search has to do with it. */
export interface SearchableView {
  readonly isVisible: () => boolean
  readonly page: {
    readonly isDestroyed: () => boolean
    readonly focus: () => void
    readonly findInPage: (search: PageSearch) => void
    readonly stopFindInPage: () => void
    readonly on: (event: "found-in-page", listener: (found: FoundInPage) => void) => unknown
  }
}

export interface SearchedView {
  readonly findInPage: (search: PageSearch) => void
  readonly stopFindInPage: () => void
  readonly focusPage: () => void
  /** Each hears what was found. */
  readonly readers: Set<(found: FoundInPage) => void>
}

const searchedViews = new WeakMap<SearchableView, SearchedView>()

/** The search in a view: the same one each time. */
export function searchedView(view: SearchableView): SearchedView {
  const searched = searchedViews.get(view) ?? searchView(view)
  searchedViews.set(view, searched)
  return searched
}

const nothing: FoundInPage = { activeMatchOrdinal: 0, matches: 0 }

function searchView({ page, isVisible }: SearchableView): SearchedView {
  const readers: SearchedView["readers"] = new Set()
  const tell = (found: FoundInPage): void => readers.forEach((read) => read(found))
  const isHidden = (): boolean => page.isDestroyed() || !isVisible()
  const stopFindInPage = (): void => {
    if (!page.isDestroyed()) page.stopFindInPage()
  }
  page.on("found-in-page", tell)
  return {
    findInPage(search) {
      if (!isHidden()) {
        page.findInPage(search)
        return
      }
      stopFindInPage()
      tell(nothing)
    },
    stopFindInPage,
    focusPage() {
      if (!isHidden()) page.focus()
    },
    readers
  }
}
