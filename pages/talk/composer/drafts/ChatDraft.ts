import type { ChatComposer } from "../form/ChatComposer.ts"
import { isBlank, joinMessages } from "../form/joinMessages.ts"
import type { DraftStore } from "./DraftStore.ts"
import { readDraft, writeDraft, type DraftContent } from "./readDraft.ts"

/** Knows whether something that was sent has not reached the service. A `ChatConversation` is one. */
export interface Outbox {
  readonly hasUnsent: boolean
  readonly subscribe: (listener: () => void) => () => void
}

const nothing: DraftContent = { message: [], files: [] }
const isNothing = ({ message, files }: DraftContent): boolean =>
  isBlank(message) && files.length === 0

/**
 * What one chat would lose if the app ended now: what stands in its composer, and what has left it but
 * may never have reached the service.
 */
export class ChatDraft {
  #chatId: string
  readonly #store: DraftStore
  readonly #outbox: Outbox
  /** Null until it is read. */
  #written: DraftContent | null = null
  #sent: DraftContent = nothing
  #isSaving = false

  constructor(chatId: string, store: DraftStore, outbox: Outbox) {
    this.#chatId = chatId
    this.#store = store
    this.#outbox = outbox
  }

  /** A new chat gets an id with its first message. */
  moveTo(chatId: string): void {
    if (this.#chatId === chatId) return
    if (this.#written) this.#store.set(this.#chatId, null)
    this.#chatId = chatId
    this.#save()
  }

  /** Puts the draft into the composer and keeps what is written there, until the returned function is called. */
  attach(composer: ChatComposer): () => void {
    let stopSaving: (() => void) | null = null
    const begin = () => {
      if (!this.#store.isLoaded()) return
      stopWaiting()
      const stored = this.#store.get(this.#chatId)
      const draft = this.#written ?? (stored ? readDraft(stored) : nothing)
      this.#written = draft
      if (!isNothing(draft)) composer.putBefore(draft)
      stopSaving = composer.onContentChange((content) => {
        this.#written = content
        this.#save()
      })
    }
    const stopWaiting = this.#store.subscribe(begin)
    begin()
    // The last letters are not in the form yet when the window closes.
    const finish = () => void composer.getValues()
    addEventListener("pagehide", finish)
    return () => {
      finish()
      removeEventListener("pagehide", finish)
      stopWaiting()
      stopSaving?.()
    }
  }

  /** A message leaves the composer. Here it stays until the service has it, or until it comes back. */
  async keepSent(sent: DraftContent, isTakenUp: Promise<boolean>): Promise<void> {
    this.#sent = { message: sent.message, files: sent.files }
    const own = this.#sent
    const release = () => {
      if (this.#sent !== own) return
      this.#sent = nothing
      this.#save()
    }
    if (!(await isTakenUp) || !this.#outbox.hasUnsent) {
      release()
      return
    }
    const stop = this.#outbox.subscribe(() => {
      if (this.#outbox.hasUnsent) return
      stop()
      release()
    })
  }

  /** At the end of the turn: a message that comes back leaves the one place before it is in the other. */
  #save(): void {
    if (this.#isSaving) return
    this.#isSaving = true
    queueMicrotask(() => {
      this.#isSaving = false
      this.#saveNow()
    })
  }

  #saveNow(): void {
    if (!this.#written) return
    const content: DraftContent = {
      message: joinMessages(this.#sent.message, this.#written.message),
      files: [...this.#sent.files, ...this.#written.files]
    }
    this.#store.set(this.#chatId, isNothing(content) ? null : writeDraft(content))
  }
}
