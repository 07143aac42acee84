/*
 * Keeps a stack of pages and one search text for the palette. Typing on home can push a page, and
 * Backspace pops it again. Each push or pop goes through `showPages`, so `onTurn` is told of it.
 */
import { useState, type KeyboardEvent } from "react"
import { parseHomeInput } from "./input/parseHomeInput.ts"
import type { Scope, ScopeName } from "./sources.ts"

export type Page = "home" | "help" | ScopeName

export interface PalettePagesOptions {
  readonly scopes: readonly Scope[]
  /** The first characters of a search can lead to a page. */
  readonly readsPrefixes: boolean
  /** Another page is shown. */
  readonly onTurn: () => void
}

/** Which page of the palette is shown, what is searched for there, and the way on and back. */
export function usePalettePages({ scopes, readsPrefixes, onTurn }: PalettePagesOptions) {
  const [search, setSearch] = useState("")
  // The last entry is the page shown, and home stays at the bottom because `goBack` stops there.
  const [pages, setPages] = useState<readonly Page[]>(["home"])
  const [searchBeforeSeeAll, setSearchBeforeSeeAll] = useState<string>()
  const page = pages.at(-1) ?? "home"

  const showPages = (next: readonly Page[]): void => {
    setPages(next)
    onTurn()
  }
  const enterScope = (scope: ScopeName, scopeSearch: string): void => {
    showPages([...pages, scope])
    setSearch(scopeSearch)
  }
  // Saves the search first, so that `goBack` can restore it: "plan" on home is "plan" again after
  // the way back.
  const seeAll = (scope: ScopeName): void => {
    setSearchBeforeSeeAll(search)
    enterScope(scope, search)
  }
  const changeSearch = (input: string): void => {
    const parsed = readsPrefixes && page === "home" ? parseHomeInput(input, scopes) : undefined
    if (parsed?.type === "help") showPages([...pages, "help"])
    else if (parsed?.type === "scope") enterScope(parsed.scope.name, parsed.search)
    else setSearch(input)
  }
  const goBack = (event: KeyboardEvent): void => {
    // While an input method composes, Backspace edits the composition.
    if (event.key !== "Backspace" || event.nativeEvent.isComposing) return
    // Elsewhere Backspace still deletes text; only help is left with a search standing.
    if (page === "home" || (search !== "" && page !== "help")) return
    event.preventDefault()
    showPages(pages.slice(0, -1))
    setSearch(searchBeforeSeeAll ?? "")
    setSearchBeforeSeeAll(undefined)
  }
  return { page, search, enterScope, seeAll, changeSearch, goBack }
}
