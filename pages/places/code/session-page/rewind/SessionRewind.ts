import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { UserMessageItem } from "../../../../coding/session/index.ts"
import {
  sendStoppingProcesses,
  type RewindOutcome,
  type RewindSending
} from "./sendStoppingProcesses.ts"

export interface PendingRewind<Draft> {
  readonly entryId: string
  /** What the composer held before. */
  readonly draftBefore: Draft | null
  readonly isSending: boolean
  readonly isConfirmingStop: boolean
  /** The user was writing something else, which comes back. */
  readonly holdsFollowUp: boolean
}

/** The composer, as far as a rewind needs it. */
export interface RewindComposer<Draft> {
  /** Takes the message in, and gives what it held. */
  readonly restoreRewoundMessage: (item: UserMessageItem) => Draft | null
  /** The change becomes an ordinary draft, or makes room for the one that is given back. */
  readonly keepEditAsDraft: (draftBefore: Draft | null) => void
}

export interface RewindEvents {
  readonly onClick: (laterUserMessageCount: number) => void
  readonly onCancel: (reason: "replaced" | "turn_started") => void
  readonly onInterrupt: (holdsFollowUp: boolean) => void
}

export interface RewindState<Draft> {
  readonly pending: PendingRewind<Draft> | null
  /** The conversation ends before this message. */
  readonly cutEntryId: string | null
}

/** One message of a session that is taken back, changed and sent again. */
export class SessionRewind<Draft> {
  #state: RewindState<Draft> = { pending: null, cutEntryId: null }
  #hasTurnStartedWhileConfirming = false
  readonly #listeners = new Listeners()

  readonly subscribe = this.#listeners.subscribe
  readonly getState = (): RewindState<Draft> => this.#state

  start(
    item: UserMessageItem,
    laterUserMessageCount: number,
    composer: RewindComposer<Draft>,
    events: RewindEvents
  ): void {
    const { pending } = this.#state
    if (pending) events.onCancel("replaced")
    events.onClick(laterUserMessageCount)
    const replaced = composer.restoreRewoundMessage(item)
    this.#set({
      pending: {
        entryId: item.id,
        // A second rewind must not lose what was there before the first one.
        draftBefore: pending?.draftBefore ?? replaced,
        isSending: false,
        isConfirmingStop: false,
        holdsFollowUp: pending?.holdsFollowUp ?? replaced !== null
      }
    })
  }

  /** Somebody else has sent something, or a loop has. */
  turnStarted(composer: RewindComposer<Draft>, events: RewindEvents): void {
    const { pending } = this.#state
    this.#set({ cutEntryId: null })
    if (!pending) return
    if (pending.isConfirmingStop) {
      this.#hasTurnStartedWhileConfirming = true
      return
    }
    if (!pending.isSending) this.#interrupt(pending, composer, events)
  }

  #interrupt(
    { holdsFollowUp, draftBefore }: PendingRewind<Draft>,
    composer: RewindComposer<Draft>,
    events: RewindEvents
  ): void {
    composer.keepEditAsDraft(holdsFollowUp ? draftBefore : null)
    events.onInterrupt(holdsFollowUp)
    events.onCancel("turn_started")
    this.#set({ pending: null })
  }

  /** The user has thought better of it. */
  cancel(composer: RewindComposer<Draft>): void {
    const { pending } = this.#state
    if (!pending) return
    composer.keepEditAsDraft(pending.draftBefore)
    this.#set({ pending: null })
  }

  async send(
    { send, confirmStop }: Omit<RewindSending, "hasTurnStarted">,
    composer: RewindComposer<Draft>,
    events: RewindEvents
  ): Promise<RewindOutcome> {
    const { pending } = this.#state
    if (!pending) return "cancelled"
    this.#update({ isSending: true })
    this.#set({ cutEntryId: pending.entryId })
    try {
      const outcome = await sendStoppingProcesses({
        send,
        confirmStop: (commands) => this.#confirm(() => confirmStop(commands)),
        hasTurnStarted: () => this.#hasTurnStartedWhileConfirming
      })
      if (outcome === "interrupted") this.#interrupt(pending, composer, events)
      else if (outcome === "cancelled") this.#backToEditing()
      else this.#set({ pending: null })
      return outcome
    } catch (error) {
      this.#backToEditing()
      throw error
    }
  }

  async #confirm(ask: () => Promise<boolean>): Promise<boolean> {
    this.#hasTurnStartedWhileConfirming = false
    this.#update({ isConfirmingStop: true })
    try {
      return await ask()
    } finally {
      this.#update({ isConfirmingStop: false })
    }
  }

  #backToEditing(): void {
    this.#update({ isSending: false })
    this.#set({ cutEntryId: null })
  }

  #update(change: Partial<PendingRewind<Draft>>): void {
    const { pending } = this.#state
    if (pending) this.#set({ pending: { ...pending, ...change } })
  }

  #set(change: Partial<RewindState<Draft>>): void {
    this.#state = { ...this.#state, ...change }
    this.#listeners.tell()
  }
}
