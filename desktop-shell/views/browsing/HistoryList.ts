import type { PageHistory } from "../../interface/Browsing.ts"

/** What the browser says of its own history. */
export interface BrowserEntries {
  readonly currentIndex: number
  readonly entries: readonly { readonly id: number; readonly url: string; readonly title: string }[]
}

interface Entry {
  readonly url: string
  readonly title: string
  /** The browser's name for it. Null when only the address leads there. */
  readonly id: number | null
}

const mostEntries = 50

/**
 * The history of a view. No browser takes one that it has not made, so this list also has the entries of
 * earlier starts: those load by their address, and take their old place when they are shown.
 */
export class HistoryList {
  #entries: Entry[] = []
  #index = 0
  /** The entry that loads by its address. */
  #awaited: number | null = null

  get value(): PageHistory | null {
    if (this.#entries.length === 0) return null
    const entries = this.#entries.map(({ url, title }) => ({ url, title }))
    return { entries, index: this.#index }
  }

  restore({ entries, index }: PageHistory): void {
    this.#entries = entries.map(({ url, title }) => ({ url, title, id: null }))
    this.#index = index in entries ? index : 0
  }

  /** Null where the history ends. */
  entryAt(steps: number): (Entry & { readonly index: number }) | null {
    const index = this.#index + steps
    const entry = this.#entries[index]
    return entry ? { ...entry, index } : null
  }

  /** The next new page is this entry. */
  await(index: number): void {
    this.#awaited = index
  }

  stopAwaiting(index: number): void {
    if (this.#awaited === index) this.#awaited = null
  }

  takeAwaited(): number | null {
    const awaited = this.#awaited
    this.#awaited = null
    return awaited
  }

  /** After a page is shown; `awaited` is the place of the entry that it was loaded for. */
  follow({ currentIndex, entries }: BrowserEntries, awaited: number | null): void {
    const shown = entries[currentIndex]
    if (!shown) return
    const known = new Set(entries.map(({ id }) => id))
    const place = this.#entries.findIndex(({ id }) => id === shown.id)
    if (place !== -1) this.#index = place
    else if (awaited !== null && awaited in this.#entries) this.#index = awaited
    else if (!this.#isReplacedBy(shown.url, known)) {
      this.#entries.splice(this.#index + 1)
      this.#index = this.#entries.length
    }
    const last = this.#entries[this.#index]
    // A page that comes back has its title until it says another one.
    const title = shown.title || (last?.url === shown.url ? last.title : "")
    this.#entries[this.#index] = { id: shown.id, url: shown.url, title }
    // The browser has dropped what lay ahead; here it stays, by its address.
    this.#forget((id) => !known.has(id))
    if (this.#entries.length <= mostEntries) return
    this.#entries.shift()
    this.#index--
  }

  /** False when all have the titles that they had. */
  retitle({ entries }: BrowserEntries): boolean {
    const titles = new Map(entries.map(({ id, title }) => [id, title]))
    let isChanged = false
    this.#entries = this.#entries.map((entry) => {
      const title = (entry.id === null ? undefined : titles.get(entry.id)) ?? entry.title
      isChanged ||= title !== entry.title
      return { ...entry, title }
    })
    return isChanged
  }

  /** Another browser shows the view from now on. */
  forgetBrowser(): void {
    this.#forget(() => true)
  }

  #isReplacedBy(url: string, known: ReadonlySet<number>): boolean {
    const last = this.#entries[this.#index]
    if (!last) return false
    return last.id === null ? last.url === url : !known.has(last.id)
  }

  #forget(isGone: (id: number) => boolean): void {
    this.#entries = this.#entries.map((entry) =>
      entry.id !== null && isGone(entry.id) ? { ...entry, id: null } : entry
    )
  }
}
