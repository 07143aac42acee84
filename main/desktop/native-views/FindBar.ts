import { Context, Effect, Layer, Queue, Stream } from "effect"
import type { FoundInPage } from "#desktop-shell"
import { FindBarRpcs, type FindBarEvent } from "#shared/desktop/find-bar/rpc.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { logFault } from "../../base/telemetry/index.ts"
import { MainWindow } from "../shell/index.ts"
import { searchedView, type SearchedView } from "./searchedView.ts"

/** The page hears of a key that was pressed in a view at once, or not at all. */
const CALL_MS = 2000

/** The bar that finds text in whatever page it was opened for. One searches at a time. */
export class FindBar {
  readonly #page: SearchedView
  readonly #listeners = new Listeners<[event: FindBarEvent]>(logFault)
  readonly #tellFound = (found: FoundInPage): void =>
    this.#listeners.tell({ _tag: "Found", ...found })
  #searched: SearchedView | null = null
  #called: { readonly view: SearchedView; readonly at: number } | null = null

  /** The page that draws the bar is searched when no view over it is meant. */
  constructor(page: SearchedView) {
    this.#page = page
  }

  /** Somebody has pressed the keys for it in a view. The page, which opens the bar, cannot see in which. */
  call(view: SearchedView): void {
    this.#called = { view, at: performance.now() }
  }

  open(): void {
    const called = this.#called
    this.#called = null
    this.show(called && performance.now() - called.at < CALL_MS ? called.view : this.#page)
  }

  show(searched: SearchedView): void {
    if (searched !== this.#searched) this.#leave()
    this.#searched = searched
    searched.readers.add(this.#tellFound)
    this.#listeners.tell({ _tag: "Shown" })
  }

  /** The view that was searched has the keyboard again. */
  hide(): void {
    const searched = this.#searched
    this.#leave()
    this.#listeners.tell({ _tag: "Hidden" })
    searched?.focusPage()
  }

  find(text: string, isBackwards: boolean): void {
    if (text === "") this.#searched?.stopFindInPage()
    else this.#searched?.findInPage({ text, isBackwards })
  }

  subscribe(listener: (event: FindBarEvent) => void): () => void {
    const stop = this.#listeners.subscribe(listener)
    return () => {
      stop()
      // The bar has gone with its page.
      if (this.#listeners.size === 0) this.#leave()
    }
  }

  #leave(): void {
    this.#searched?.stopFindInPage()
    this.#searched?.readers.delete(this.#tellFound)
    this.#searched = null
  }
}

/** The bar of the main window. */
export class MainFindBar extends Context.Service<MainFindBar, FindBar>()(
  "native-views/MainFindBar"
) {
  static readonly layer = Layer.effect(
    MainFindBar,
    Effect.map(MainWindow, ({ mainWindowState: { window } }) => {
      // The page itself knows where its focus was.
      const page = { isVisible: () => true, focus() {}, page: window.page }
      return new FindBar(searchedView(page))
    })
  )
}

/** What the bar asks for. */
export const findBarRpcs = FindBarRpcs.toLayer(
  Effect.map(MainFindBar, (findBar) =>
    FindBarRpcs.of({
      "findBar.events": () =>
        Stream.callback<FindBarEvent>((queue) =>
          Effect.acquireRelease(
            Effect.sync(() => findBar.subscribe((event) => void Queue.offerUnsafe(queue, event))),
            (stop) => Effect.sync(stop)
          )
        ),
      "findBar.open": () => Effect.sync(() => findBar.open()),
      "findBar.find": ({ text, isBackwards }) => Effect.sync(() => findBar.find(text, isBackwards)),
      "findBar.close": () => Effect.sync(() => findBar.hide())
    })
  )
)
