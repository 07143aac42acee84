/*
 * Changes the queue of a session and decides when an edit keeps a message back. The items
 * themselves live in the session's `turnQueue` and change through `Turns.changeQueue`; what is
 * held here is the map of running edits, in memory. `Turns.goOn` asks that map through `isHeld`
 * before it begins the first message. So whatever may let a message begin, such as adding it,
 * resuming the queue or ending an edit, calls `goOn` after its own change.
 */
import { randomUUID } from "node:crypto"
import { once } from "node:events"
import type { QueueItem } from "#shared/service/code/messages.ts"
import { conflict } from "../refuse.ts"
import type { CodeSessions } from "../sessions/CodeSessions.ts"
import type { SentMessage, Turns } from "./Turns.ts"

type Change = Pick<QueueItem, "queueItemId" | "content" | "clientMessageId"> & Partial<QueueItem>

/** The messages of one person that wait for their turn. */
export class QueuedMessages {
  readonly #sessions: CodeSessions
  readonly #turns: Turns
  /** By message, who changes it just now. It waits meanwhile. */
  readonly #edits = new Map<string, { readonly editId: string; readonly end: AbortController }>()

  constructor(sessions: CodeSessions, turns: Turns) {
    this.#sessions = sessions
    this.#turns = turns
    turns.isHeld = (queueItemId) => this.#edits.has(queueItemId)
  }

  /** Its turn begins at once when nothing runs. */
  add({ sessionId, content, messageContext, idempotencyKey }: SentMessage): {
    queueItemId: string
    turnId?: string
  } {
    const queueItemId = randomUUID()
    const item: QueueItem = {
      queueItemId,
      clientMessageId: idempotencyKey,
      content,
      attachmentMessageIdempotencyKey: idempotencyKey
    }
    // Refuses a read-only session before anything is written. The context goes in before `goOn`,
    // which may begin this very message and looks its context up by `queueItemId`.
    const { queuedContexts } = this.#turns.findToChange(sessionId)
    if (messageContext) {
      const contexts = { ...queuedContexts, [queueItemId]: messageContext }
      this.#sessions.change(sessionId, { queuedContexts: contexts })
    }
    this.#turns.changeQueue(sessionId, (items) => [...items, item])
    this.#turns.goOn(sessionId)
    // A `turnId` comes back when the turn now active is this message's own, not when another one
    // runs or earlier messages go first.
    const { activeTurn } = this.#turns.stateOf(sessionId)
    return {
      queueItemId,
      ...(activeTurn?.queueItemId === queueItemId && { turnId: activeTurn.id })
    }
  }

  /** With `editId` only while that edit lasts, which ends then. */
  replace(sessionId: string, change: Change, editId?: string): { queueItemId: string } {
    const { queueItemId } = change
    const item = this.#find(sessionId, queueItemId, editId)
    // `#find` lets an `editId` pass when nobody edits the message, so an edit that is already over
    // has to be caught here.
    if (editId !== undefined && this.#edits.get(queueItemId)?.editId !== editId) {
      throw conflict("This change has ended.")
    }
    this.#turns.changeQueue(sessionId, (items) =>
      items.map((other) => (other.queueItemId === queueItemId ? { ...item, ...change } : other))
    )
    // After the new content is in the queue, because `endEdit` calls `goOn`, which could otherwise
    // begin the turn with the old text.
    if (editId !== undefined) this.endEdit(sessionId, queueItemId, editId)
    return { queueItemId }
  }

  remove(sessionId: string, queueItemId: string): void {
    this.#find(sessionId, queueItemId)
    this.#turns.changeQueue(sessionId, (items) =>
      items.filter((item) => item.queueItemId !== queueItemId)
    )
  }

  resume(sessionId: string): void {
    this.#turns.findToChange(sessionId)
    this.#turns.holdQueue(sessionId, false)
    this.#turns.goOn(sessionId)
  }

  /** Says it to the agent now, in the turn that runs. */
  steer(sessionId: string, queueItemId: string, expectedTurnId: string) {
    const { content, clientMessageId } = this.#find(sessionId, queueItemId)
    const idempotencyKey = clientMessageId ?? queueItemId
    // Throws when that turn has gone on, and then the message keeps its place in the queue because
    // `remove` comes after.
    this.#turns.steer({ sessionId, content, idempotencyKey, expectedTurnId })
    this.remove(sessionId, queueItemId)
    return { queueItemId, turnId: expectedTurnId }
  }

  /** Keeps the message from its turn for as long as somebody reads this. */
  async *edit(
    sessionId: string,
    queueItemId: string,
    editId: string,
    gone: AbortSignal
  ): AsyncGenerator<{ readonly id: string; readonly data: QueueItem }> {
    const data = this.#find(sessionId, queueItemId, editId)
    const edit = { editId, end: new AbortController() }
    this.#edits.set(queueItemId, edit)
    try {
      yield { id: editId, data }
      const either = AbortSignal.any([gone, edit.end.signal])
      // A signal that has already aborted fires no further event, so waiting for one would hang
      // and the message would stay held.
      if (!either.aborted) await once(either, "abort")
    } finally {
      // Whoever comes back after a cut has begun the edit anew.
      if (this.#edits.get(queueItemId) === edit) this.endEdit(sessionId, queueItemId, editId)
    }
  }

  endEdit(sessionId: string, queueItemId: string, editId: string): void {
    const edit = this.#edits.get(queueItemId)
    if (edit && edit.editId !== editId) return
    // Before the abort, so that the `finally` of `edit` no longer finds this edit and doesn't end
    // it twice.
    this.#edits.delete(queueItemId)
    edit?.end.abort()
    if (this.#sessions.has(sessionId)) this.#turns.goOn(sessionId)
  }

  #find(sessionId: string, queueItemId: string, editId?: string): QueueItem {
    const items = this.#turns.stateOf(sessionId).turnQueue?.items ?? []
    const item = items.find((item) => item.queueItemId === queueItemId)
    if (!item) throw conflict("This message no longer waits.")
    const edit = this.#edits.get(queueItemId)
    if (edit && edit.editId !== editId) throw conflict("This message is being changed elsewhere.")
    return item
  }
}
