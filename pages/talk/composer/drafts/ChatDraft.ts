import type { EditorContent } from "../content/EditorContent.ts"
import type { ChatInputRecord } from "../input-data/ChatInputRecord.ts"
import type { ComposerDrafts, StoredDraft } from "./composerDrafts.ts"
import { emptyDraft, isEmptyDraft, joinDrafts, type DraftContent } from "./DraftContent.ts"
import { readDraft, writeDraft } from "./readDraft.ts"

/** What the draft needs of the composer that shows it. */
interface DraftedComposer {
  getValues(): DraftContent
  setValues(content: DraftContent): void
  putBefore(content: Partial<DraftContent>): void
  onContentChange(listener: (content: DraftContent) => void): () => void
}

/** Those that a composer shows. */
const shownDrafts = new Set<ChatDraft>()

/**
 * What one composer would lose if the app ended now: what stands in it, and what has left it but was not
 * taken up by the chat yet. From then on the chat keeps it.
 */
export class ChatDraft {
  #chatId: string
  readonly #store: ComposerDrafts
  #composer: DraftedComposer | null = null
  /** Null until it is read. */
  #written: DraftContent | null = null
  /** As this draft has written it last. */
  #stored: StoredDraft | undefined
  #sent: DraftContent = emptyDraft
  #isSaving = false

  constructor(chatId: string, store: ComposerDrafts) {
    this.#chatId = chatId
    this.#store = store
  }

  /** A new chat gets an id with its first message. */
  moveTo(chatId: string): void {
    if (this.#chatId === chatId) return
    if (this.#written) this.#store.forget(this.#chatId)
    this.#chatId = chatId
    this.#saveNow()
  }

  /**
   * Puts the draft into the composer, before or in place of what that begins with, and keeps what is written
   * there until the returned function is called.
   */
  attach(composer: DraftedComposer, mode: "before" | "instead" = "before"): () => void {
    this.#composer = composer
    shownDrafts.add(this)
    let stopSaving: (() => void) | null = null
    const begin = () => {
      if (!this.#store.isLoaded()) return
      stopWaiting()
      const draft = this.#read()
      const keep = (content: DraftContent) => {
        this.#written = content
        this.#save()
      }
      this.#written = draft
      // A link may have been faster than the disk.
      const hasBegun = mode === "before" && !isEmptyDraft(composer.getValues())
      if (!isEmptyDraft(draft)) {
        if (mode === "before") composer.putBefore(draft)
        else composer.setValues(draft)
      }
      stopSaving = composer.onContentChange(keep)
      if (hasBegun) keep(composer.getValues())
    }
    const stopWaiting = this.#store.subscribe(begin)
    begin()
    const finish = () => {
      // The last letters are not in the form yet when the window closes.
      composer.getValues()
      this.#saveNow()
    }
    addEventListener("pagehide", finish)
    return () => {
      composer.getValues()
      removeEventListener("pagehide", finish)
      stopWaiting()
      stopSaving?.()
      this.#composer = null
      shownDrafts.delete(this)
    }
  }

  /** A message leaves the composer. Here it stays until the chat has taken it up, or else it comes back. */
  async keepSent(sent: Partial<ChatInputRecord>, isTakenUp: Promise<boolean>): Promise<void> {
    const { message, files, annotations, reviewComments } = { ...emptyDraft, ...sent }
    this.#sent = { message, files, annotations, reviewComments }
    const own = this.#sent
    const isTaken = await isTakenUp
    if (this.#sent === own) this.#sent = emptyDraft
    if (!isTaken) {
      // Whoever has gone to another chat meanwhile finds it on the way back.
      if (this.#composer) this.#composer.putBefore(sent)
      else this.#written = joinDrafts(own, this.#read())
    }
    this.#save()
  }

  /**
   * The last words of a message come when its composer has gone. Whoever has changed the message since then keeps it
   * as it is.
   */
  complete(before: EditorContent, message: EditorContent): void {
    // Who has come back may have another draft of the same name before them.
    const isSame = (other: ChatDraft) =>
      other.#chatId === this.#chatId && other.#store === this.#store
    const shown = [...shownDrafts].find(isSame) ?? this
    shown.#complete(before, message)
  }

  #complete(before: EditorContent, message: EditorContent): void {
    const now = this.#composer?.getValues() ?? this.#read()
    if (JSON.stringify(now.message) !== JSON.stringify(before)) return
    const { files, annotations, reviewComments } = now
    const content = { message, files, annotations, reviewComments }
    if (this.#composer) this.#composer.setValues(content)
    else this.#written = content
    this.#save()
  }

  #read(): DraftContent {
    const stored = this.#store.read(this.#chatId)
    // Another composer can have had the same name meanwhile, as each new chat has.
    if (this.#written && stored === this.#stored) return this.#written
    return stored ? readDraft(stored) : emptyDraft
  }

  /** At the end of the turn: a message that comes back leaves the one place before it is in the other. */
  #save(): void {
    if (this.#isSaving) return
    this.#isSaving = true
    queueMicrotask(() => this.#saveNow())
  }

  #saveNow(): void {
    this.#isSaving = false
    if (!this.#written) return
    const content = joinDrafts(this.#sent, this.#written)
    this.#stored = isEmptyDraft(content) ? undefined : writeDraft(content)
    if (this.#stored) this.#store.write(this.#chatId, this.#stored)
    else this.#store.forget(this.#chatId)
  }
}
