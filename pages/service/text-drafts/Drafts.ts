import { watchForSaving, type SavesByItself } from "../../base/wake/index.ts"
import { keepForAccount } from "../account-change/index.ts"

/** What somebody changes, and what brings it to the service by itself. */
export interface Draft extends SavesByItself {
  /** Tells whether the service has all of it. */
  readonly flush: () => Promise<boolean>
  /** While it is held nothing is sent: what is unsaved waits on this machine for its writer. */
  hold(isHeld: boolean): void
  /** It is not needed any more. */
  end?(): void
}

/** Drafts of one kind: those that are shown, and those that the service does not have whole. */
export class Drafts<Kind extends Draft> {
  readonly #drafts = new Map<string, Kind>()
  readonly #viewers = new WeakMap<Kind, number>()

  constructor() {
    const all = () => [...this.#drafts.values()]
    keepForAccount({
      save: () => Promise.all(all().map((draft) => draft.flush())),
      hold: (isHeld) => all().forEach((draft) => draft.hold(isHeld)),
      reset: () => {
        for (const draft of all()) {
          draft.hold(true)
          draft.end?.()
        }
        this.#drafts.clear()
      }
    })
  }

  get(name: string): Kind | undefined {
    return this.#drafts.get(name)
  }

  /** The same one each time, as long as it is shown or holds something. */
  open(name: string, create: () => Kind): Kind {
    const draft = this.#drafts.get(name) ?? create()
    this.#drafts.set(name, draft)
    return draft
  }

  /**
   * Somebody sees it. Gives the function that ends it: what is unsaved then goes out at once. What the service refuses
   * goes out again with each chance, or nobody would send it until the next start.
   */
  readonly show = (draft: Kind): (() => void) => {
    this.#viewers.set(draft, (this.#viewers.get(draft) ?? 0) + 1)
    let isLeft = false
    const flush = async (): Promise<void> => {
      const isSaved = await draft.flush()
      const isKnown = [...this.#drafts.values()].includes(draft)
      if (!isLeft || (!isSaved && isKnown)) return
      stopWatching()
      if (isSaved && this.#viewers.get(draft) === 0) this.forget(draft)
    }
    const stopWatching = watchForSaving({ keepUnsaved: () => draft.keepUnsaved(), flush })
    return () => {
      isLeft = true
      this.#viewers.set(draft, (this.#viewers.get(draft) ?? 1) - 1)
      void flush()
    }
  }

  forget(draft: Kind): void {
    this.#viewers.delete(draft)
    draft.end?.()
    for (const [name, known] of this.#drafts) if (known === draft) this.#drafts.delete(name)
  }
}
