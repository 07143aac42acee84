import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { SaveLoop } from "../../../service/text-drafts/index.ts"
import { PROJECT_INSTRUCTIONS_MAX_LENGTH } from "../projectDraft.ts"

/** "saving" from the first change on, "error" until a save succeeds. */
export type InstructionsSaveStatus = "idle" | "saving" | "saved" | "error"

export interface InstructionsState {
  readonly text: string
  readonly status: InstructionsSaveStatus
  /** What somebody else has written meanwhile. Nothing is saved until the user has chosen. */
  readonly theirs: string | null
}

/** What may get lost with the page. */
export interface KeptInstructions {
  readonly text: string
  /** What the service had, or may have by now, of this user's. Any other text is somebody else's. */
  readonly known: readonly string[]
}

export interface InstructionsServices {
  readonly read: () => Promise<string>
  /** Gives the text as the service has it now. */
  readonly save: (text: string) => Promise<string>
  /** Null once the service has all of it. */
  readonly keep: (kept: KeptInstructions | null) => void
}

/** After the last letter, in milliseconds. */
const quietMs = 800
/** So long nobody asks what others have written: the service would let a save write over it. */
const freshMs = 10_000

/**
 * The instructions of a project while somebody writes them. They save by themselves, one save after the other,
 * and outlive the page until the service has all of them.
 */
export class InstructionsDraft {
  #state: InstructionsState
  /** What the service has, as it was sent, and as the service has it: that may have trimmed it. */
  #saved: string
  #answered: string
  readonly #services: InstructionsServices
  readonly #listeners = new Listeners()
  readonly #saves = new SaveLoop({
    hasUnsaved: () => this.#canSave(),
    save: () => this.#save(),
    finish: () => this.#finish()
  })
  #sent: string | null = null
  /** Texts that an earlier page knew as its own. */
  readonly #known: ReadonlySet<string>
  /** When the service has last told its text to a save. */
  #heardAt = 0

  constructor(saved: string, kept: KeptInstructions | null, services: InstructionsServices) {
    this.#saved = saved
    this.#answered = saved
    this.#services = services
    this.#known = new Set(kept?.known)
    this.#state = { text: saved, status: "idle", theirs: null }
    if (!kept || kept.text === saved) {
      if (kept) services.keep(null)
      return
    }
    const isOthers = !kept.known.includes(saved)
    this.#state = { text: kept.text, status: "idle", theirs: isOthers ? saved : null }
    if (!isOthers) this.#saveSoon()
  }

  readonly subscribe = this.#listeners.subscribe

  readonly getState = (): InstructionsState => this.#state

  readonly change = (text: string): void => {
    this.#set({ text })
    this.#keep()
    if (this.#state.theirs === null) this.#saveSoon()
  }

  /** Saves now. Tells whether the service has all that was written. */
  readonly flush = async (): Promise<boolean> => (await this.#saves.flush()) && !this.#hasUnsaved()

  /** Takes what the service has now. What the user has written stays. */
  readonly takeIn = (theirs: string): void => {
    if (!this.#saves.isSaving) this.#compare(theirs)
  }

  #compare(theirs: string): void {
    if (theirs === this.#answered || theirs === this.#state.theirs) return
    if (theirs === this.#sent || this.#known.has(theirs)) {
      // It has arrived after all, and only the answer was lost.
      this.#sent = null
      this.#saved = theirs
      this.#answered = theirs
      this.#keep()
      return
    }
    if (this.#hasUnsaved() && theirs !== this.#state.text) {
      this.#saves.cancel()
      this.#set({ theirs, status: "idle" })
      return
    }
    this.#settleOn(theirs)
  }

  readonly keepMine = (): void => {
    const { theirs } = this.#state
    if (theirs === null) return
    this.#saved = theirs
    this.#answered = theirs
    this.#set({ theirs: null })
    this.#keep()
    void this.flush()
  }

  readonly takeTheirs = (): void => {
    if (this.#state.theirs !== null) this.#settleOn(this.#state.theirs)
  }

  /** While it is held nothing is sent: what is unsaved waits on this machine for its writer. */
  hold(isHeld: boolean): void {
    this.#saves.hold(isHeld)
    if (this.#canSave()) this.#saveSoon()
  }

  /** The page may be gone before the service has answered. */
  readonly keepUnsaved = (): void => this.#keep()

  #settleOn(text: string): void {
    this.#saves.cancel()
    this.#saved = text
    this.#answered = text
    this.#set({ text, theirs: null, status: "idle" })
    this.#services.keep(null)
  }

  #hasUnsaved(): boolean {
    return this.#state.text !== this.#saved
  }

  #canSave(): boolean {
    const { text, theirs } = this.#state
    const isShortEnough = text.length <= PROJECT_INSTRUCTIONS_MAX_LENGTH
    return !this.#saves.isHeld && theirs === null && isShortEnough && this.#hasUnsaved()
  }

  async #save(): Promise<boolean> {
    this.#set({ status: "saving" })
    try {
      if (Date.now() - this.#heardAt > freshMs) this.#compare(await this.#services.read())
      this.#heardAt = Date.now()
      // It is there already, or the user has to choose first.
      if (this.#canSave()) await this.#send(this.#state.text)
      return true
    } catch (error) {
      // Only the answer may have been lost: what was sent stays known.
      logFailure("The instructions of a project could not be saved", { error })
      this.#set({ status: "error" })
      this.#saves.tryAgain(error)
      return false
    }
  }

  async #send(text: string): Promise<void> {
    this.#sent = text
    this.#keep()
    this.#answered = await this.#services.save(text)
    this.#heardAt = Date.now()
    this.#saved = text
    this.#sent = null
    if (this.#hasUnsaved()) this.#keep()
    else {
      this.#services.keep(null)
      this.#set({ status: "saved" })
    }
  }

  #finish(): void {
    // What was changed and taken back asks for no save.
    if (this.#state.status === "saving") this.#set({ status: "idle" })
  }

  #keep(): void {
    const known = [this.#saved, this.#answered, ...(this.#sent === null ? [] : [this.#sent])]
    const kept = { text: this.#state.text, known: [...new Set(known)] }
    this.#services.keep(this.#hasUnsaved() || this.#sent !== null ? kept : null)
  }

  #saveSoon(): void {
    if (this.#canSave() && this.#state.status !== "error") this.#set({ status: "saving" })
    this.#saves.saveSoon(quietMs)
  }

  #set(change: Partial<InstructionsState>): void {
    this.#state = { ...this.#state, ...change }
    this.#listeners.tell()
  }
}
