import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { SaveLoop } from "./SaveLoop.ts"

export interface SavedVersion {
  /** Another one as soon as the text is another one. */
  readonly versionId: string
  readonly updatedAt: Date
}

/** The text of a document as the service has it. */
export interface SavedText extends SavedVersion {
  readonly content: string
}

export interface TextSave {
  readonly content: string
  /** The same for all saves of one sitting. */
  readonly editSessionId: string
  /** The version that was changed. Over another one nothing may be written. */
  readonly expectedCurrentVersionId: string
}

/** What may get lost with the page. */
export interface KeptText {
  readonly content: string
  /** The version that was changed. */
  readonly versionId: string
  /** Texts that were sent, of which nobody knows whether they arrived. */
  readonly sent: readonly string[]
}

export interface TextDraftState {
  readonly content: string
  /** "saving" from the first change on, "saved" once the service has all of it. */
  readonly status: "idle" | "saving" | "saved" | "error" | "conflict"
  /** Of the last save, if it failed. */
  readonly error: unknown
  /** What somebody else has made of the document meanwhile. Nothing is saved until the user has chosen. */
  readonly other: SavedText | null
}

export interface TextDraftServices {
  readonly save: (save: TextSave) => Promise<SavedVersion>
  readonly readCurrent: () => Promise<SavedText>
  /** Whether a save was refused because the document has changed. */
  readonly isConflict: (error: unknown) => boolean
  readonly onSaved?: (text: SavedText) => void
  /** Null once the service has all of it. */
  readonly keep: (text: KeptText | null) => void
}

/** After the last letter it goes to the service. */
const quietMs = 800

/**
 * A document while it is edited. It saves by itself, one save at a time, and each says on which version it
 * rests. It outlives the page, until the service has everything.
 */
export class TextDraft {
  #state: TextDraftState
  #saved: SavedText
  /** Texts that may have arrived although nobody heard of it. */
  readonly #sent = new Set<string>()
  readonly #editSessionId = crypto.randomUUID()
  readonly #services: TextDraftServices
  readonly #listeners = new Listeners()
  readonly #saves = new SaveLoop({
    hasUnsaved: () => this.hasUnsaved(),
    save: () => this.#save(),
    finish: () => this.#finish()
  })
  #isKept = false
  #typedAt = 0

  constructor(saved: SavedText, services: TextDraftServices) {
    this.#saved = saved
    this.#services = services
    this.#state = { content: saved.content, status: "idle", error: null, other: null }
  }

  readonly subscribe = this.#listeners.subscribe

  readonly getState = (): TextDraftState => this.#state

  /** When its writer has last changed it, by the page's clock. */
  get typedAt(): number {
    return this.#typedAt
  }

  get saved(): SavedText {
    return this.#saved
  }

  hasUnsaved(): boolean {
    return this.#state.content !== this.#saved.content || this.#sent.size > 0
  }

  /** `edited`: the text that the change went into, from an editor that tells a moment later. */
  readonly change = (content: string, edited = this.#state.content): void => {
    if (content === this.#state.content) return
    this.#typedAt = performance.now()
    if (edited !== this.#state.content && !this.hasUnsaved()) {
      // Another text has come in between. The change belongs to the one before.
      const other = this.#saved
      this.#saved = { ...other, content: edited, versionId: "" }
      this.#set({ status: "conflict", other })
    }
    this.#set({ content })
    // At once: whoever types on and on may be interrupted, too.
    if (this.hasUnsaved()) this.keepUnsaved()
    else this.#forgetKept()
    if (this.#state.status === "conflict") return
    if (this.#saves.isSaving || this.hasUnsaved()) {
      this.#set({ status: "saving" })
      this.#saves.saveSoon(quietMs)
    } else {
      // Typed back: there is nothing to send.
      this.#saves.cancel()
      this.#set({ status: "idle" })
    }
  }

  /** Saves now. Tells whether the service has all that was typed. */
  readonly flush = (): Promise<boolean> => this.#saves.flush()

  /** What the service tells later. Whatever was typed stays; its save then finds out. */
  takeIn(text: SavedText): void {
    if (this.#state.other) {
      if (text.updatedAt > this.#state.other.updatedAt) this.#set({ other: text })
      return
    }
    const isOld = text.updatedAt <= this.#saved.updatedAt
    if (
      isOld ||
      this.#saves.isSaving ||
      (this.hasUnsaved() && text.content !== this.#state.content)
    )
      return
    this.#settleOn(text)
    this.#set({ content: text.content })
  }

  /** Brings back what an earlier page may not have saved. */
  readonly restore = (kept: KeptText | null): void => {
    if (!kept || this.hasUnsaved()) return
    this.#isKept = true
    if (kept.content === this.#saved.content) {
      this.#forgetKept()
      return
    }
    const isSameBase =
      kept.versionId === this.#saved.versionId || kept.sent.includes(this.#saved.content)
    this.#set({ content: kept.content })
    if (isSameBase) {
      this.#set({ status: "saving" })
      this.#saves.saveSoon(quietMs)
    } else {
      this.#set({ status: "conflict", other: this.#saved })
    }
  }

  /** The user has compared both texts. */
  readonly choose = (whose: "mine" | "theirs"): void => {
    const { other } = this.#state
    if (!other) return
    this.#settleOn(other)
    this.#set({ other: null, status: "saving" })
    if (whose === "theirs") this.#set({ content: other.content })
    void this.flush()
  }

  /** The page may be gone before the service has answered. */
  readonly keepUnsaved = (): void => {
    if (!this.hasUnsaved()) return
    this.#services.keep({
      content: this.#state.content,
      versionId: this.#saved.versionId,
      sent: [...this.#sent]
    })
    this.#isKept = true
  }

  /** While it is held nothing is sent: what is unsaved waits on this machine for its writer. */
  hold(isHeld: boolean): void {
    this.#saves.hold(isHeld)
    if (isHeld) this.keepUnsaved()
    else if (this.hasUnsaved()) this.#saves.saveSoon(quietMs)
  }

  async #save(): Promise<boolean> {
    if (this.#state.other) return false
    const { content } = this.#state
    const { versionId: expectedCurrentVersionId } = this.#saved
    this.#sent.add(content)
    this.#set({ status: "saving" })
    try {
      const saved = await this.#services.save({
        content,
        editSessionId: this.#editSessionId,
        expectedCurrentVersionId
      })
      // The service may keep it in another form, without blanks at its end.
      this.#settleOn({ ...saved, content })
      this.#services.onSaved?.(this.#saved)
      return true
    } catch (error) {
      if (!this.#services.isConflict(error)) return this.#fail(error)
      return await this.#meetOther(error)
    }
  }

  /** The document has another text: an own one whose answer was lost, or somebody else's. */
  async #meetOther(refusal: unknown): Promise<boolean> {
    // The document there may be another account's.
    if (this.#saves.isHeld) return this.#fail(refusal)
    let current: SavedText
    try {
      current = await this.#services.readCurrent()
    } catch (error) {
      return this.#fail(error)
    }
    // Refused although nothing has changed: asking on and on would lead nowhere.
    if (current.versionId === this.#saved.versionId) return this.#fail(refusal)
    const isOwn = this.#sent.has(current.content) || current.content === this.#saved.content
    if (isOwn) {
      this.#settleOn(current)
      return true
    }
    this.#sent.clear()
    this.#set({ status: "conflict", other: current })
    this.keepUnsaved()
    return false
  }

  #fail(error: unknown): boolean {
    this.#set({ status: "error", error })
    this.keepUnsaved()
    this.#saves.tryAgain(error)
    return false
  }

  #finish(): void {
    this.#forgetKept()
    if (this.#state.status === "saving") this.#set({ status: "saved" })
  }

  #settleOn(text: SavedText): void {
    this.#saved = text
    this.#sent.clear()
    this.#set({ error: null })
  }

  #forgetKept(): void {
    if (this.#isKept) this.#services.keep(null)
    this.#isKept = false
  }

  #set(change: Partial<TextDraftState>): void {
    this.#state = { ...this.#state, ...change }
    this.#listeners.tell()
  }
}
