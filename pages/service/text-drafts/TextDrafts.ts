import { watchForSaving } from "../../base/wake/index.ts"
import { keepForAccount } from "../account-change/index.ts"
import type { TextDraft } from "./TextDraft.ts"

/** Documents of one kind: those that are shown, and those that the service does not have whole. */
export class TextDrafts {
  readonly #drafts = new Map<string, TextDraft>()
  readonly #viewers = new WeakMap<TextDraft, number>()

  constructor() {
    const all = () => [...this.#drafts.values()]
    keepForAccount({
      save: () => Promise.all(all().map((draft) => draft.flush())),
      hold: (isHeld) => all().forEach((draft) => draft.hold(isHeld)),
      reset: () => {
        for (const draft of all()) draft.hold(true)
        this.#drafts.clear()
      }
    })
  }

  has(name: string): boolean {
    return this.#drafts.has(name)
  }

  /** The same one each time, as long as it is shown or holds something. */
  open(name: string, create: () => TextDraft): TextDraft {
    const draft = this.#drafts.get(name) ?? create()
    this.#drafts.set(name, draft)
    return draft
  }

  /** The document is shown. Gives the function that ends it: what is unsaved then goes out at once. */
  readonly show = (draft: TextDraft): (() => void) => {
    this.#viewers.set(draft, (this.#viewers.get(draft) ?? 0) + 1)
    const stopWatching = watchForSaving(draft)
    return () => {
      stopWatching()
      this.#viewers.set(draft, (this.#viewers.get(draft) ?? 1) - 1)
      void this.#forgetOnceSaved(draft)
    }
  }

  async #forgetOnceSaved(draft: TextDraft): Promise<void> {
    const isSaved = await draft.flush()
    if (!isSaved || this.#viewers.get(draft) !== 0) return
    this.#viewers.delete(draft)
    for (const [name, known] of this.#drafts) if (known === draft) this.#drafts.delete(name)
  }
}
