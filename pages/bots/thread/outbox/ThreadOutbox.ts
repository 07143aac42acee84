/*
 * Holds the unsent messages of one thread, keeps them on the disk and sends them in order, waiting
 * and trying again when an attempt fails for a passing cause. Each change of the list goes through
 * #change, which saves the difference and tells the listeners. #go then starts at most one loop,
 * which takes the next message, lets #attempt upload and send it, and turns the outcome into a
 * status. Entries are replaced, never altered in place, because saving goes by their identity. The
 * owner has to call end() to stop it all.
 */
import { computeBackoffDelay } from "#shared/helpers/retry/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { browserWakeSignal, Pause } from "../../../base/wake/index.ts"
import type { Entries } from "../../../service/kept/index.ts"
import type { DadiVudClient } from "../../procedures/index.ts"
import { BotNotReadyError, findOwnThread } from "./findOwnThread.ts"
import { followDelivery } from "./followDelivery.ts"
import { keptThreadName } from "./keptMessages.ts"
import {
  enqueue,
  nextToSend,
  statusAfter,
  statusOfReceipt,
  toKeep,
  triedAgain,
  withSaved,
  type SendOutcome
} from "./outbox.ts"
import type { NewOutboxMessage, OutboxMessage, OutboxStatus } from "./OutboxMessage.ts"
import { sendFailureOf, sendOnce } from "./sendOnce.ts"
import { uploadFiles } from "./uploadFiles.ts"

export interface OutboxPlace {
  readonly botId: string
  /** Null: the bot's own thread, which is another one when the bot has begun anew. */
  readonly threadId: string | null
}

/** Sends one thread's messages, one after the other, for as long as it takes. */
export class ThreadOutbox {
  /**
   * Names on the disk and the lock are made from this, not from #threadId, so they stay the same
   * once the bot's own thread is found.
   */
  readonly place: OutboxPlace
  /** Where it goes. Null until that is found out. */
  #threadId: string | null
  readonly #client: DadiVudClient
  readonly #kept: Entries<OutboxMessage>
  readonly #listeners = new Listeners()
  /**
   * Final once aborted, whereas #isHeld can be lifted again.
   */
  readonly #end = new AbortController()
  #outbox: readonly OutboxMessage[] = []
  /**
   * Keeps this object to one loop. Other windows are kept out by the lock in #go.
   */
  #isSending = false
  #isHeld = false
  readonly #pause = new Pause()
  /** Aborted when its user takes back what is about to go. */
  #takenBack = new AbortController()
  readonly #stopWaking: () => void

  constructor(place: OutboxPlace, client: DadiVudClient, kept: Entries<OutboxMessage>) {
    this.place = place
    this.#threadId = place.threadId
    this.#client = client
    this.#kept = kept
    // Waking cuts short the wait between two attempts.
    this.#stopWaking = browserWakeSignal(this.#pause.end)
    void this.#takeUp()
  }

  readonly subscribe = this.#listeners.subscribe
  readonly getSnapshot = (): readonly OutboxMessage[] => this.#outbox

  /** It is on the disk when this resolves, or has no way there. */
  async send(message: NewOutboxMessage): Promise<void> {
    // Written and shown at once. The promise waits for the disk, not for the message to go.
    this.#change(enqueue(this.#outbox, message))
    await this.#kept.settled()
    void this.#go()
  }

  /** From a page that shows the thread. */
  readonly setThreadId = (threadId: string): void => {
    this.#threadId = threadId
  }

  readonly tryNow = (): void => {
    this.#pause.end()
    void this.#go()
  }

  readonly tryAgain = (
    key: string,
    { shownBefore, newKey }: { readonly shownBefore: number; readonly newKey: string }
  ): void => {
    const tried = triedAgain(this.#outbox, key, { now: Date.now(), shownBefore, newKey })
    // What the service has refused or lost has to be brought to it again.
    this.#change(
      tried.map((entry) => (this.#outbox.includes(entry) ? entry : withoutUploads(entry)))
    )
    void this.#go()
  }

  readonly discard = (key: string): void => {
    // Has to be asked before the change, as afterwards another message is the next.
    const isNext = nextToSend(this.#outbox)?.key === key
    this.#change(this.#outbox.filter((entry) => entry.key !== key))
    if (!isNext) return
    // The others have only waited for it, or for its files.
    this.#takenBack.abort()
    // If the loop sleeps between two attempts, this lets it go on to the next message now.
    this.#pause.end()
  }

  /** The thread itself shows them now. */
  readonly noteShown = (keys: ReadonlySet<string>): void => {
    // A message still being sent stays even if its key is among those shown; its attempt has yet
    // to bring a status.
    const left = this.#outbox.filter(
      ({ key, status }) => status.kind !== "accepted" || !keys.has(key)
    )
    if (left.length < this.#outbox.length) this.#change(left)
  }

  /** Nothing goes out while the user is moved to another account. */
  hold(isHeld: boolean): void {
    this.#isHeld = isHeld
    if (!isHeld) void this.#go()
  }

  /** What hasn't gone waits on the disk. */
  end(): void {
    // The abort gives up a wait for the lock and reaches a running upload. Ending the pause then
    // lets a sleeping loop see #isOver and leave.
    this.#end.abort()
    this.#stopWaking()
    this.#pause.end()
  }

  get #isOver(): boolean {
    return this.#end.signal.aborted || this.#isHeld
  }

  async #takeUp(): Promise<void> {
    await this.#kept.whenLoaded()
    const name = keptThreadName(this.place.botId, this.place.threadId)
    const saved = this.#kept.find(name).map(([key]) => this.#kept.read(name + key)!)
    // Messages may have been added while the disk was read, so the saved ones are joined with them
    // instead of replacing them.
    this.#change(withSaved(this.#outbox, saved, Date.now()))
    void this.#go()
  }

  async #go(): Promise<void> {
    // Called after nearly every change, so it has to be harmless when there is nothing to do.
    // Before loading is done nothing goes, since a saved message may have to go first; #takeUp
    // calls again then.
    if (this.#isSending || this.#isOver || !this.#kept.isLoaded()) return
    if (!nextToSend(this.#outbox)) return
    this.#isSending = true
    const { botId, threadId } = this.place
    const { signal } = this.#end
    try {
      // Another window may send to the same thread: one message goes after the other.
      await navigator.locks.request(
        `bot messages ${JSON.stringify([botId, threadId])}`,
        { signal },
        async () => this.#sendAll()
      )
    } catch {
      // It has ended while it waited.
    } finally {
      this.#isSending = false
    }
  }

  async #sendAll(): Promise<void> {
    for (let entry = nextToSend(this.#outbox); entry && !this.#isOver;) {
      const { key } = entry
      // An aborted controller stays aborted, so each attempt needs a fresh one. Otherwise one
      // discarded message would stop those after it.
      this.#takenBack = new AbortController()
      const { retryAfterMs = 0, ...outcome } = await this.#attempt(entry, this.#takenBack.signal)
      if (this.#isOver) return
      // The list may have changed during the attempt. If the message was discarded, its outcome is
      // dropped and the next one follows without a wait.
      const now = this.#outbox.find((known) => known.key === key)
      if (now) {
        const status = statusAfter(outcome, now, Date.now())
        this.#set(key, status)
        // Not awaited: the next message need not wait until this one's delivery is settled.
        if (status.kind === "accepted" && status.delivery === "delivering") void this.#follow(key)
        if (status.kind === "sending") {
          // The longer wait wins: a retryAfterMs of 90,000 is kept in full, though the backoff is
          // capped at 60,000.
          const waitMs = computeBackoffDelay(status.attempts, { baseMs: 2000, capMs: 60_000 })
          await this.#pause.wait(Math.max(waitMs, retryAfterMs))
        }
      }
      // Asked anew each time, because messages may have come, gone or changed status meanwhile.
      entry = nextToSend(this.#outbox)
    }
  }

  async #attempt(
    { key }: OutboxMessage,
    takenBack: AbortSignal
  ): Promise<SendOutcome & { readonly retryAfterMs?: number }> {
    const signal = AbortSignal.any([this.#end.signal, takenBack])
    const entry = this.#outbox.find((known) => known.key === key)!
    try {
      // Found once and kept for later messages. If the search fails nothing is stored, and the
      // next attempt searches again.
      this.#threadId ??= await findOwnThread(this.#client, this.place.botId)
      const content = await uploadFiles(this.#client, this.place.botId, entry.content, signal)
      // The last moment at which taking back helps, since sendOnce is not given the signal.
      signal.throwIfAborted()
      // Another array means that uploads were made. They are stored before sending, so that a
      // further attempt can start from them.
      if (content !== entry.content) this.#replace(key, { content })
      // The key goes along unchanged with each attempt, which lets a repeated message be
      // recognised as the same one.
      return await sendOnce(this.#client, {
        botId: this.place.botId,
        threadId: this.#threadId,
        text: entry.text,
        content: content.map(({ uri, name, mimeType, size }) => ({
          uri: uri!,
          name,
          mimeType,
          size
        })),
        notes: [...entry.notes],
        idempotencyKey: key
      })
    } catch (error) {
      if (error instanceof BotNotReadyError) return { kind: "failed", failure: error.failure }
      return { kind: "failed", failure: sendFailureOf(error) }
    }
  }

  /**
   * Asks for news by attempting the same message again under its key, until there is a receipt or
   * the message has left the list.
   */
  async #follow(key: string): Promise<void> {
    const receipt = await followDelivery(
      () =>
        this.#attempt(
          this.#outbox.find((entry) => entry.key === key)!,
          this.#end.signal
        ),
      {
        // Covers messages that were discarded and those the thread shows by now.
        isActive: () => !this.#isOver && this.#outbox.some((entry) => entry.key === key),
        now: Date.now,
        // A plain timer, so tryNow does not shorten this wait as it does the one in #sendAll.
        sleep: (ms) => new Promise((resolve) => setTimeout(resolve, ms))
      }
    )
    if (receipt && !this.#isOver) this.#set(key, statusOfReceipt(receipt))
  }

  #set(key: string, status: OutboxStatus): void {
    this.#replace(key, { status })
  }

  #replace(key: string, change: Partial<OutboxMessage>): void {
    // With an unknown key the entries remain the same objects, and nothing is written to the disk.
    this.#change(this.#outbox.map((entry) => (entry.key === key ? { ...entry, ...change } : entry)))
  }

  #change(outbox: readonly OutboxMessage[]): void {
    const before = this.#outbox
    this.#outbox = outbox
    const name = keptThreadName(this.place.botId, this.place.threadId)
    const kept = toKeep(outbox)
    const known = new Set(before)
    // An entry that wasn't in the list before is new or has been replaced; the others are on the
    // disk already. One altered in place would be missed here.
    for (const entry of kept) if (!known.has(entry)) this.#kept.write(name + entry.key, entry)
    const keys = new Set(kept.map(({ key }) => key))
    // Forgets what toKeep kept before and no longer does, such as a discarded message or the old
    // key of one that got a new key.
    for (const { key } of toKeep(before)) if (!keys.has(key)) this.#kept.forget(name + key)
    this.#listeners.tell()
  }
}

/**
 * A file without its bytes keeps its uri, as it could not be uploaded again.
 */
const withoutUploads = (entry: OutboxMessage): OutboxMessage => ({
  ...entry,
  content: entry.content.map((file) => (file.data ? { ...file, uri: null } : file))
})
