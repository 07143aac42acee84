import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { PresentationIntent } from "#shared/records/presentations/PresentationIntent.ts"
import {
  type Draft,
  SaveLoop,
  type SavedVersion,
  type TextDraftState
} from "../../../service/text-drafts/index.ts"
import { DeckSession } from "./DeckSession.ts"
import { digestOf, findMissing, findSent, type KeptDeck, type SentDeck } from "./KeptDeck.ts"

export interface DeckFile {
  /** A large one takes its time each time that its bytes are copied. */
  readonly pptx: Blob
  readonly maxPptxBytes: number
  readonly version: SavedVersion
}

export interface DeckDraftServices {
  /** The file as the service has it now. */
  readonly read: () => Promise<DeckFile>
  /** Puts another one in the place of that version. Absent where nothing can be changed. */
  readonly store?: (pptx: Blob, expectedVersionId: string) => Promise<SavedVersion>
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
  #sent: readonly SentDeck[] = []
  #loading: Promise<void> = Promise.resolve()
  readonly #saves = new SaveLoop({
    hasUnsaved: () => this.#state.session?.hasChanges() ?? false,
    save: () => this.#save(),
    finish: () => this.#finish()
  })
  #keepTimer: ReturnType<typeof setTimeout> | undefined
  /** What an earlier page or worker had changed is in the deck again. */
  #hasPlayedAgain = false
  #playing: Promise<void> | null = null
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
  readonly load = (): Promise<void> => this.#load(async () => await this.#services.readKept?.())

  /** After the worker has ended: what it had, but for the change that may have ended it. */
  readonly reopen = async (): Promise<void> => {
    if (!this.#file) return
    const changes = this.#state.session?.unsavedChanges() ?? []
    const sent = this.#sent
    const session = await this.#open(this.#file)
    this.#sent = sent
    if (session) await this.#playAgain(session, changes)
  }

  /** What the service tells later. A draft with changes finds out when it saves. */
  takeIn({ versionId, updatedAt }: SavedVersion): void {
    const isWanted = (): boolean => {
      const isOld = !this.#file || updatedAt <= this.#file.version.updatedAt
      return (
        !isOld && !this.#saves.isSaving && !this.hasUnsaved() && versionId !== this.saved?.versionId
      )
    }
    if (isWanted()) void this.#load(async () => null, isWanted)
  }

  /** Saves now, with what is being typed. Tells whether the service has everything. */
  readonly flush = async (): Promise<boolean> => {
    await this.#state.session?.commitTyping()
    await this.#playing
    return (await this.#saves.flush()) && !this.hasUnsaved()
  }

  /** The deck as it is on this page, for other programs. */
  readonly readFile = async (): Promise<Blob> => {
    await this.whenLoaded
    const { session, readError } = this.#state
    await session?.commitTyping()
    if (session?.hasChanges()) return (await session.serialize()).pptx
    if (!this.#file) throw readError
    return this.#file.pptx
  }

  /** The person has seen that somebody else has changed the document, too. */
  readonly choose = async (whose: "mine" | "theirs"): Promise<void> => {
    const file = await this.#services.read()
    if (whose === "theirs") {
      await this.#begin(file, null)
      this.#set({ status: "idle", error: null })
      return
    }
    if (this.#file) this.#file = { ...this.#file, version: file.version }
    this.#set({ status: "saving", error: null })
    await this.flush()
  }

  /** What somebody else has made of the deck, to look at. */
  readonly openOther = (): DeckDraft => {
    const { read, isConflict } = this.#services
    return new DeckDraft({ read, isConflict })
  }

  /** The page may be gone before the service has answered. */
  readonly keepUnsaved = (): void => {
    // Until then the disk knows more than the page.
    if (!this.#hasPlayedAgain) return
    const changes = this.#state.session?.unsavedChanges() ?? []
    const { keep } = this.#services
    if (!this.#file || changes.length === 0) {
      keep?.(null)
      return
    }
    const { pptx, version } = this.#file
    keep?.({
      versionId: version.versionId,
      pptx,
      changedAt: Math.round(this.changedAt),
      sent: this.#sent,
      changes
    })
  }

  /** When its writer has last changed it, in milliseconds since the epoch. */
  get changedAt(): number {
    return performance.timeOrigin + this.typedAt
  }

  hold(isHeld: boolean): void {
    this.#saves.hold(isHeld)
    if (isHeld) this.keepUnsaved()
    else if (this.hasUnsaved()) this.#saveSoon()
  }

  end(): void {
    this.#isEnded = true
    this.#saves.cancel()
    clearTimeout(this.#keepTimer)
    this.#state.session?.end()
  }

  /** One file after the other. */
  #load(
    readKept: () => Promise<KeptDeck | null | undefined>,
    isWanted: () => boolean = () => true
  ): Promise<void> {
    const before = this.#loading
    const load = async (): Promise<void> => {
      await before
      if (!isWanted()) return
      try {
        const file = await this.#services.read()
        const kept = await readKept()
        if (!this.#isEnded) await this.#begin(file, kept ?? null, isWanted)
      } catch (readError) {
        // A deck that is shown stays.
        if (!this.#state.session) this.#set({ readError })
      }
    }
    this.#loading = load()
    return this.#loading
  }

  async #begin(
    file: DeckFile,
    kept: KeptDeck | null,
    isWanted: () => boolean = () => true
  ): Promise<void> {
    const changes = kept ? await findMissing(kept, file) : []
    if (kept) this.typedAt = kept.changedAt - performance.timeOrigin
    if (kept && changes === null) {
      // Two have changed the deck. Its writer sees the own one, and chooses.
      const version = { ...file.version, versionId: kept.versionId }
      const session = await this.#open({ ...file, pptx: kept.pptx, version })
      this.#set({ status: "conflict" })
      if (session) await this.#playAgain(session, kept.changes)
      return
    }
    const session = await this.#open(file, isWanted)
    if (!session) return
    if (kept?.versionId === file.version.versionId) this.#sent = kept.sent
    await this.#playAgain(session, changes ?? [])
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

  /** The deck hears of a text only when it is closed, and of notes after a pause. */
  #noteTyping({ texts, notes }: DeckSession): void {
    const isTyping = (texts.session?.contentRevision ?? 0) > 0 || notes.uncommitted().length > 0
    if (isTyping) this.typedAt = performance.now()
    // Each letter, at most once a second.
    this.#keepTimer ??= setTimeout(() => {
      this.#keepTimer = undefined
      if (!this.#isEnded) this.keepUnsaved()
    }, 1000)
  }

  /** What is shown stays until the new one is drawn. Null if nobody wants that one any more. */
  async #open(file: DeckFile, isWanted = () => true): Promise<DeckSession | null> {
    const bytes = new Uint8Array(await file.pptx.arrayBuffer())
    if (this.#isEnded) return null
    const { session: before } = this.#state
    const session = new DeckSession({ isReadOnly: !this.canEdit, onChange: () => this.#change() })
    if (this.canEdit) {
      session.texts.subscribe(() => this.#noteTyping(session))
      session.notes.subscribe(() => this.#noteTyping(session))
    }
    const show = (): void => {
      this.#hasPlayedAgain = false
      this.#file = file
      this.#sent = []
      this.#set({ session, readError: null })
      before?.end()
    }
    const isReplacing = before?.getSnapshot().kind === "open"
    if (!isReplacing) show()
    await session.open(bytes, file.maxPptxBytes)
    if (!isReplacing) return session
    await session.drawLike(before)
    if (this.#isEnded || !isWanted()) {
      session.end()
      return null
    }
    show()
    return session
  }

  #change(): void {
    if (!this.#playing) this.typedAt = performance.now()
    this.keepUnsaved()
    if (this.#state.status === "conflict") return
    this.#set({ status: "saving" })
    this.#saveSoon()
  }

  /** A large deck takes its time, and whoever works on it needs the line, too. */
  #saveSoon(): void {
    const quietMs = Math.max(AUTOSAVE_AFTER_MS, this.#lastSaveMs)
    this.#saves.saveSoon(quietMs, Number.POSITIVE_INFINITY)
  }

  /** It leaves an open text alone. */
  async #save(): Promise<boolean> {
    // Half of what was changed would take the place of all of it.
    await this.#playing
    const { store } = this.#services
    const { session } = this.#state
    if (!store || !session || !this.#file || this.#state.status === "conflict") return false
    const startedAt = performance.now()
    this.#set({ status: "saving", error: null })
    try {
      const { pptx, changeCount } = await session.serialize()
      this.#sent = [...this.#sent, { digest: await digestOf(pptx), changeCount }]
      this.keepUnsaved()
      const version = await store(pptx, this.#file.version.versionId)
      this.#takeSaved(session, { ...this.#file, pptx, version }, changeCount)
      this.#lastSaveMs = performance.now() - startedAt
      return true
    } catch (error) {
      const isConflict = this.#services.isConflict(error)
      if (isConflict && (await this.#hasArrived(session))) return true
      this.#set({ status: isConflict ? "conflict" : "error", error })
      if (!isConflict) this.#saves.tryAgain(error)
      return false
    }
  }

  #finish(): void {
    if (this.#state.status === "saving") this.#set({ status: "saved" })
  }

  #takeSaved(session: DeckSession, file: DeckFile, changeCount: number): void {
    this.#file = file
    this.#sent = []
    session.forgetChanges(changeCount)
    this.keepUnsaved()
  }

  /** What has changed the document may be one's own save, whose answer was lost. */
  async #hasArrived(session: DeckSession): Promise<boolean> {
    const file = await this.#services.read().catch(() => null)
    const own = file && (await findSent(this.#sent, file))
    if (!own) return false
    this.#takeSaved(session, file, own.changeCount)
    return true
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
    await session.applyIntent(change).catch(() => {})
  }
}
