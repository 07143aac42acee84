import { shareEqualParts } from "#shared/helpers/values/shareEqualParts.ts"
import {
  dropLiveMessagesResolvedByHistory,
  getMessageReconciliationKey,
  mergeAndDedupeMessages
} from "../session-records/index.ts"
import type { SessionMessage } from "../session-records/index.ts"

type Messages = readonly SessionMessage[]

interface TurnRange {
  readonly fromTurn: number
  readonly throughTurn: number
}

/**
 * Joins what is stored of a conversation with its live end. The live state has all messages from some turn
 * on, and lets go of older ones as the session goes on.
 */
export class MessageMaterializer {
  #stored: Messages = []
  /** The live state has let go of them, and what is stored may not have them yet. */
  #released: Messages = []
  #live: Messages = []
  #joined: Messages = []
  /** Where each live message stands among all. */
  #places: readonly number[] = []

  seedStableMessages(messages: Messages): void {
    // What was read while an answer was being written has only its beginning.
    const complete = messages.filter(({ status }) => status !== "generating")
    // A message that is the same object is not drawn again.
    const known = new Map(
      this.#joined.map((message) => [getMessageReconciliationKey(message), message])
    )
    this.#stored = messages.map(
      (message) =>
        shareEqualParts(known.get(getMessageReconciliationKey(message)), message) as SessionMessage
    )
    this.#released = without(this.#released, complete)
    this.#join()
  }

  clear(): void {
    this.#stored = []
    this.#released = []
    this.#live = []
    this.#join()
  }

  /** Forgets turns that are no longer part of the conversation. */
  cut({ fromTurn, throughTurn }: TurnRange): void {
    const isKept = ({ turn }: SessionMessage): boolean => turn < fromTurn || turn > throughTurn
    this.#stored = this.#stored.filter(isKept)
    this.#released = this.#released.filter(isKept)
    this.#join()
  }

  get messages(): Messages {
    return this.#joined
  }

  /** Gives the messages that the live state has let go of. */
  setLiveMessages(live: Messages): Messages {
    if (live === this.#live) return []
    const before = this.#live
    this.#live = live
    // Most changes are the next words of an answer, however long the conversation is.
    if (haveSamePlaces(before, live)) {
      const joined = [...this.#joined]
      for (const [index, message] of live.entries()) joined[this.#places[index]!] = message
      this.#joined = joined
      return []
    }
    const firstTurn = live[0]?.turn ?? Infinity
    const released = before.filter(({ turn }) => turn < firstTurn)
    this.#released = [...without(this.#released, released), ...released]
    this.#join()
    return released
  }

  #join(): void {
    const firstTurn = this.#live[0]?.turn ?? Infinity
    const lastTurn = this.#live.at(-1)?.turn ?? -Infinity
    // What the live state does not have between its own turns is gone.
    const others = [...this.#stored, ...this.#released].filter(
      ({ turn }) => turn < firstTurn || turn > lastTurn
    )
    const live = dropLiveMessagesResolvedByHistory(others, this.#live)
    this.#joined = mergeAndDedupeMessages([...others, ...live])
    const places = new Map(this.#joined.map((message, place) => [message, place]))
    this.#places = this.#live.flatMap((message) => places.get(message) ?? [])
  }
}

function without(messages: Messages, others: Messages): Messages {
  const keys = new Set(others.map(getMessageReconciliationKey))
  return messages.filter((message) => !keys.has(getMessageReconciliationKey(message)))
}

const haveSamePlaces = (before: Messages, after: Messages): boolean =>
  before.length === after.length &&
  after.every((message, index) => {
    const known = before[index]!
    return (
      message === known ||
      (message.turn === known.turn &&
        getMessageReconciliationKey(message) === getMessageReconciliationKey(known))
    )
  })
