import { Effect, Queue, Stream } from "effect"
import { FindBarRpcs, type FindBarEvent } from "#shared/desktop/find-bar/rpc.ts"
import type { FoundInPage, SearchedView } from "./searchedView.ts"

/** The bar that finds text in whatever view it was opened for. One searches at a time. */
export class FindBar {
  readonly #listeners = new Set<(event: FindBarEvent) => void>()
  readonly #tellFound = (found: FoundInPage): void => this.#tell({ _tag: "Found", ...found })
  #searched: SearchedView | null = null

  show(searched: SearchedView): void {
    if (searched !== this.#searched) this.#leave()
    this.#searched = searched
    searched.readers.add(this.#tellFound)
    this.#tell({ _tag: "Shown" })
  }

  /** The view that was searched has the keyboard again. */
  hide(): void {
    const searched = this.#searched
    this.#leave()
    this.#tell({ _tag: "Hidden" })
    searched?.focusPage()
  }

  find(text: string, isBackwards: boolean): void {
    if (text === "") this.#searched?.stopFindInPage()
    else this.#searched?.findInPage({ text, isBackwards })
  }

  subscribe(listener: (event: FindBarEvent) => void): () => void {
    this.#listeners.add(listener)
    return () => void this.#listeners.delete(listener)
  }

  #leave(): void {
    this.#searched?.stopFindInPage()
    this.#searched?.readers.delete(this.#tellFound)
    this.#searched = null
  }

  #tell(event: FindBarEvent): void {
    for (const hear of this.#listeners) hear(event)
  }
}

/** What the bar's own page asks for. `close` puts its window away. */
export const findBarRpcs = (findBar: FindBar, close: () => void) =>
  FindBarRpcs.toLayer({
    "findBar.events": () =>
      Stream.callback<FindBarEvent>((queue) =>
        Effect.acquireRelease(
          Effect.sync(() => findBar.subscribe((event) => void Queue.offerUnsafe(queue, event))),
          (stop) => Effect.sync(stop)
        )
      ),
    "findBar.find": ({ text, isBackwards }) => Effect.sync(() => findBar.find(text, isBackwards)),
    "findBar.close": () =>
      Effect.sync(() => {
        findBar.hide()
        close()
      })
  })
