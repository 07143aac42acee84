import { computeBackoffDelay, isRetryableError } from "#shared/helpers/retry/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { PresentationIntent } from "#shared/records/presentations/PresentationIntent.ts"
import type { Draft, SavedVersion, TextDraftState } from "../../../service/text-drafts/index.ts"
import { DeckSession } from "./DeckSession.ts"

export interface DeckFile {
  readonly pptx: Uint8Array<ArrayBuffer>
  readonly maxPptxBytes: number
  readonly version: SavedVersion
}

/** What may get lost with the page. */
export interface KeptDeck {
  /** The version that was changed. */
  readonly versionId: string
  /** Since then. An open text stands at the end. */
  readonly changes: readonly PresentationIntent[]
}

export interface DeckDraftServices {
  /** The file as the service has it now. */
  readonly read: () => Promise<DeckFile>
  /** Puts another one in the place of that version. Absent where nothing can be changed. */
  readonly store?: (pptx: Uint8Array, expectedVersionId: string) => Promise<SavedVersion>
  /** Whether a save was refused because the document has changed. */
  readonly isConflict: (error: unknown) => boolean
  /** Null once the service has everything. */
  readonly keep?: (deck: KeptDeck | null) => void
  readonly readKept?: () => Promise<KeptDeck | null>
}

export interface DeckDraftState extends Pick<TextDraftState, "status" | "error"> {
  /** Null until the file is there. */
  readonly session: DeckSession | null
  /** The file couldn't be read. */
  readonly readError: unknown
}

/** After the last change the deck goes to the service. */
const AUTOSAVE_AFTER_MS = 2000

/**
 * A deck while it is worked on. It saves by itself, one save at a time and each on the version that it rests on,
 * and outlives the page that shows it until the service has everything.
 */
export class DeckDraft implements Draft {
  readonly #services: DeckDraftServices
  readonly #listeners = new Listeners()
  #state: DeckDraftState = { session: null, status: "idle", error: null, readError: null }
  #file: DeckFile | null = null
  #saving: Promise<boolean> | null = null
  #timer: ReturnType<typeof setTimeout> | undefined
  #keepTimer: ReturnType<typeof setTimeout> | undefined
  /** What an earlier page or worker had changed is in the deck again. */
  #hasPlayedAgain = false
  #playing: Promise<void> | null = null
  #failures = 0
  #isHeld = false
  #isEnded = false
  #lastSaveMs = 0
  /** When its writer has last changed it, by the page's clock. */
  typedAt = 0
  /** Settles when the file is there with what an earlier page had changed in it, or can't be read. */
  readonly whenLoaded: Promise<void>

  constructor(services: DeckDraftServices) {
    this.#services = services
    this.whenLoaded = this.load()
  }

  readonly subscribe = this.#listeners.subscribe
  readonly getState = (): DeckDraftState => this.#state

  get canEdit(): boolean {
    return this.#services.store !== undefined
  }

  /** The version that it rests on. */
  get saved(): SavedVersion | null {
    return this.#file?.version ?? null
  }

  readonly hasUnsaved = (): boolean => this.#state.session?.isDirty() ?? false

  /** Reads the file, and shows it in place of what was there. */
  readonly load = async (): Promise<void> => {
    try {
      const file = await this.#services.read()
      const kept = await this.#services.readKept?.()
      if (this.#isEnded) return
      const session = await this.#open(file)
      // On another version they could hit what somebody else has made.
      await this.#playAgain(session, kept?.versionId === file.version.versionId ? kept.changes : [])
    } catch (readError) {
      this.#set({ readError })
    }
  }

  /** After the worker has ended: what it had, but for the change that may have ended it. */
  readonly reopen = async (): Promise<void> => {
    if (!this.#file) return
    const changes = this.#state.session?.unsavedChanges() ?? []
    await this.#playAgain(await this.#open(this.#file), changes)
  }

  /** What the service tells later. A draft with changes finds out when it saves. */
  takeIn({ versionId, updatedAt }: SavedVersion): void {
    const isOld = !this.#file || updatedAt <= this.#file.version.updatedAt
    if (isOld || this.#saving || this.hasUnsaved() || versionId === this.saved?.versionId) return
    void this.load()
  }

  /** Saves now, with the text that is open. Tells whether the service has everything. */
  readonly flush = async (): Promise<boolean> => {
    await this.#state.session?.texts.commit()
    return await this.#save()
  }

  /** The person has seen that somebody else has changed the document, too. */
  readonly choose = async (whose: "mine" | "theirs"): Promise<void> => {
    if (whose === "theirs") {
      this.#set({ status: "idle", error: null })
      await this.load()
      return
    }
    const { version } = await this.#services.read()
    if (this.#file) this.#file = { ...this.#file, version }
    this.#set({ status: "saving", error: null })
    await this.flush()
  }

  /** The page may be gone before the service has answered. */
  readonly keepUnsaved = (): void => {
    // Until then the disk knows more than the page.
    if (!this.#hasPlayedAgain) return
    const changes = this.#state.session?.unsavedChanges() ?? []
    const { keep } = this.#services
    if (this.#file && changes.length > 0) {
      keep?.({ versionId: this.#file.version.versionId, changes })
    } else keep?.(null)
  }

  hold(isHeld: boolean): void {
    this.#isHeld = isHeld
    if (isHeld) {
      clearTimeout(this.#timer)
      this.keepUnsaved()
    } else if (this.hasUnsaved()) this.#saveSoon()
  }

  end(): void {
    this.#isEnded = true
    clearTimeout(this.#timer)
    clearTimeout(this.#keepTimer)
    this.#state.session?.end()
  }

  async #playAgain(session: DeckSession, changes: readonly PresentationIntent[]): Promise<void> {
    this.#playing = playAgain(session, changes)
    await this.#playing
    this.#playing = null
    // Of a deck that didn't open, or brought its worker down again, the disk keeps all.
    if (session.getSnapshot().kind !== "open") return
    this.#hasPlayedAgain = true
    this.keepUnsaved()
  }

  #keepSoon(): void {
    this.#keepTimer ??= setTimeout(() => {
      this.#keepTimer = undefined
      if (!this.#isEnded) this.keepUnsaved()
    }, 1000)
  }

  async #open(file: DeckFile): Promise<DeckSession> {
    this.#state.session?.end()
    this.#hasPlayedAgain = false
    this.#file = file
    const session = new DeckSession({ isReadOnly: !this.canEdit, onChange: () => this.#change() })
    // Each letter, at most once a second.
    if (this.canEdit) session.texts.subscribe(() => this.#keepSoon())
    this.#set({ session, readError: null })
    // The worker takes the bytes, and another one may need them.
    await session.open(file.pptx.slice(), file.maxPptxBytes)
    return session
  }

  #change(): void {
    this.typedAt = performance.now()
    this.keepUnsaved()
    if (this.#state.status === "conflict") return
    this.#set({ status: "saving" })
    this.#saveSoon()
  }

  /** A large deck takes its time, and whoever works on it needs the line, too. */
  #saveSoon(delay = Math.max(AUTOSAVE_AFTER_MS, this.#lastSaveMs)): void {
    clearTimeout(this.#timer)
    // It leaves an open text alone.
    if (!this.#isHeld) this.#timer = setTimeout(() => void this.#save(), delay)
  }

  async #save(): Promise<boolean> {
    clearTimeout(this.#timer)
    // Half of what was changed would take the place of all of it.
    await this.#playing
    while (this.#saving || this.#state.session?.hasChanges()) {
      // Without one the request goes out at once: the page may be about to close.
      this.#saving ??= this.#saveOnce().finally(() => {
        this.#saving = null
      })
      // oxlint-disable-next-line no-await-in-loop -- what was changed meanwhile goes after it
      if (!(await this.#saving)) return false
    }
    if (this.#state.status === "saving") this.#set({ status: "saved" })
    return !this.hasUnsaved()
  }

  async #saveOnce(): Promise<boolean> {
    const { store } = this.#services
    const { session } = this.#state
    if (!store || !session || !this.#file || this.#isHeld || this.#state.status === "conflict") {
      return false
    }
    const startedAt = performance.now()
    this.#set({ status: "saving", error: null })
    try {
      const { pptx, stored } = await session.serialize()
      const version = await store(pptx, this.#file.version.versionId)
      this.#file = { ...this.#file, pptx: new Uint8Array(pptx), version }
      stored()
      this.keepUnsaved()
      this.#failures = 0
      this.#lastSaveMs = performance.now() - startedAt
      return true
    } catch (error) {
      const isConflict = this.#services.isConflict(error)
      this.#set({ status: isConflict ? "conflict" : "error", error })
      if (!isConflict && isRetryableError(error)) {
        this.#saveSoon(computeBackoffDelay(++this.#failures, { baseMs: 2000, jitter: "equal" }))
      }
      return false
    }
  }

  #set(changes: Partial<DeckDraftState>): void {
    this.#state = { ...this.#state, ...changes }
    this.#listeners.tell()
  }
}

async function playAgain(
  session: DeckSession,
  changes: readonly PresentationIntent[]
): Promise<void> {
  for (const change of changes) {
    // oxlint-disable-next-line no-await-in-loop -- one after the other, as they were made
    await session.applyIntent(change).catch(() => {})
  }
}
