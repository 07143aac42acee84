import type { FoundInPage, PageSearch } from "#desktop-shell"

/** A page over the window's own, or that one itself, as far as a search has to do with it. */
export interface SearchableView {
  readonly isVisible: () => boolean
  readonly focus: () => void
  readonly page: {
    readonly isDestroyed: () => boolean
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

function searchView(view: SearchableView): SearchedView {
  const { page } = view
  const readers: SearchedView["readers"] = new Set()
  const tell = (found: FoundInPage): void => readers.forEach((read) => read(found))
  const isHidden = (): boolean => page.isDestroyed() || !view.isVisible()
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
      if (!isHidden()) view.focus()
    },
    readers
  }
}
