/*
 * Keeps a bounded log of what happened on a session's stream, next to a running summary of where
 * that stream stands now. The record methods that touch the summary change it first and then pass
 * their fields to one private method, which stamps the record, appends it, drops the oldest beyond
 * the limit and tells the listeners. The log is a new array after each record, while the summary
 * is one object that changes in place. A change to the summary alone tells nobody, so a listener
 * sees it with the next record.
 */
import type { StatePatch } from "#shared/helpers/state-patch/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { CodeSessionState } from "#shared/service/code/messages.ts"

/** What one subscription says of itself. */
export interface ConnectionState {
  readonly state: "idle" | "connecting" | "pending" | "error"
  readonly error: unknown
}

export interface SessionEvent {
  /** Where a later subscription can go on. */
  readonly id: string
  readonly data: readonly StatePatch<CodeSessionState>[]
}

export type ResetReason = "manual-refresh" | "controller-reset" | "cursor-repair" | "destroy"

/**
 * The plan is text for a reader, while the three ids show the cursor before and after the
 * decision. They are null as long as there is nothing to go on from.
 */
interface ReconnectPlan {
  /** "reset-now", or the delay in milliseconds, such as "reset-after-500". */
  readonly plan: string
  readonly resumeFromId: string | null
  readonly lastReceivedId: string | null
  readonly nextResumeCursor: string | null
}

/**
 * Maps each type of record to the fields that only it has. A new type starts with an entry here,
 * and the union of records and the check on the private record method follow from it.
 */
interface RecordFields {
  readonly "subscription-start": { readonly inputLastEventId: string | null }
  readonly "transport-opened": { readonly generation: number }
  readonly "transport-closed": { readonly generation: number }
  readonly "transport-stale-callback": { readonly generation: number; readonly callback: string }
  readonly "connection-state": ConnectionState & { readonly hasConnectedOnce: boolean }
  readonly event: {
    readonly id: string
    readonly patchCount: number
    /**
     * Only the operation and the path of a patch are kept. The values stay out, so the log does
     * not hold on to pieces of the session's content.
     */
    readonly patches: readonly { readonly op: string; readonly path: string }[]
    readonly isBootstrap: boolean
    readonly resumeFromId: string | null
  }
  readonly "event-skipped": { readonly id: string; readonly reason: string }
  readonly complete: { readonly status: CodeSessionState["status"] | null }
  readonly error: { readonly error: unknown; readonly terminal: boolean }
  readonly "reconnect-plan": ReconnectPlan
  readonly reset: { readonly reason: ResetReason }
}

type RecordOf<Type extends keyof RecordFields> = {
  readonly type: Type
  /** Names one attempt to follow the session. */
  readonly streamInputId: string
  /** Milliseconds since the epoch. */
  readonly at: number
} & RecordFields[Type]

/**
 * Builds one record type per key and joins them to a union, so that a check of the type field
 * narrows a record to its own fields.
 */
export type SessionDebugRecord = {
  [Type in keyof RecordFields]: RecordOf<Type>
}[keyof RecordFields]

/** It changes in place. */
export interface SessionDebugLatest {
  streamInputId: string | null
  /** Where the current subscription has gone on from. */
  inputLastEventId: string | null
  lastReceivedId: string | null
  resumeCursor: string | null
  isReconnecting: boolean
  subscriptionError: unknown
  activeTransportGeneration: number | null
  staleTransportCallbackCount: number
  eventCount: number
  patchCount: number
}

/**
 * Makes a new object on each call, because a store writes into its own. A shared constant would
 * mix the counts of several sessions.
 */
export const createSessionDebugLatest = (): SessionDebugLatest => ({
  streamInputId: null,
  inputLastEventId: null,
  lastReceivedId: null,
  resumeCursor: null,
  isReconnecting: false,
  subscriptionError: null,
  activeTransportGeneration: null,
  staleTransportCallbackCount: 0,
  eventCount: 0,
  patchCount: 0
})

export const DEFAULT_MAX_RECORDS = 200

/** What the stream of one session did lately, for whoever looks for the reason of something. */
export class SessionDebugStore {
  readonly sessionId: string
  readonly #maxRecords: number
  readonly #latest = createSessionDebugLatest()
  readonly #listeners = new Listeners()
  /**
   * Replaced and never changed in place, so an array that a reader got earlier stays as it was,
   * and a new reference means a new record.
   */
  #records: readonly SessionDebugRecord[] = []

  constructor(
    sessionId: string,
    { maxRecords = DEFAULT_MAX_RECORDS }: { readonly maxRecords?: number } = {}
  ) {
    this.sessionId = sessionId
    this.#maxRecords = maxRecords
  }

  readonly subscribe = this.#listeners.subscribe

  /** The oldest first. */
  readonly getSnapshot = (): readonly SessionDebugRecord[] => this.#records

  /**
   * Returns the same object each time. Comparing references shows no change here, so a reader has
   * to look at the fields again when it is told of a record.
   */
  readonly getLatest = (): SessionDebugLatest => this.#latest

  /** Without a record of its own. */
  updateLatest(change: Partial<SessionDebugLatest>): void {
    Object.assign(this.#latest, change)
  }

  recordSubscriptionStart(streamInputId: string, inputLastEventId: string | null): void {
    // A new subscription has received nothing yet, so the last received id goes back to null. The
    // counts and the resume cursor stay, as they span all subscriptions of this store.
    this.updateLatest({ streamInputId, inputLastEventId, lastReceivedId: null })
    this.#record("subscription-start", streamInputId, { inputLastEventId })
  }

  recordTransportOpened(streamInputId: string, generation: number): void {
    this.updateLatest({ activeTransportGeneration: generation })
    this.#record("transport-opened", streamInputId, { generation })
  }

  recordTransportClosed(streamInputId: string, generation: number): void {
    this.updateLatest({ activeTransportGeneration: null })
    this.#record("transport-closed", streamInputId, { generation })
  }

  recordStaleCallback(streamInputId: string, generation: number, callback: string): void {
    this.#latest.staleTransportCallbackCount++
    this.#record("transport-stale-callback", streamInputId, { generation, callback })
  }

  recordConnectionState(
    streamInputId: string,
    state: ConnectionState & { readonly hasConnectedOnce: boolean }
  ): void {
    this.#record("connection-state", streamInputId, state)
  }

  recordEvent(
    streamInputId: string,
    details: {
      readonly event: SessionEvent
      readonly isBootstrap: boolean
      readonly resumeFromId: string | null
    }
  ): void {
    const { event, isBootstrap, resumeFromId } = details
    const { id, data } = event
    // Both counts run over the life of the store and do not shrink when old records fall out. Two
    // events with 3 and 2 patches leave an event count of 2 and a patch count of 5.
    this.#latest.eventCount++
    this.#latest.patchCount += data.length
    this.updateLatest({ lastReceivedId: id, resumeCursor: resumeFromId })
    const patches = data.map(({ op, path }) => ({ op, path }))
    const patchCount = data.length
    this.#record("event", streamInputId, { id, patchCount, patches, isBootstrap, resumeFromId })
  }

  recordEventSkipped(streamInputId: string, id: string, reason: string): void {
    this.#record("event-skipped", streamInputId, { id, reason })
  }

  recordComplete(streamInputId: string, status: CodeSessionState["status"] | null): void {
    this.#record("complete", streamInputId, { status })
  }

  recordError(streamInputId: string, details: RecordFields["error"]): void {
    this.#record("error", streamInputId, details)
  }

  recordReconnectPlan(streamInputId: string, plan: ReconnectPlan): void {
    this.updateLatest({ resumeCursor: plan.nextResumeCursor })
    this.#record("reconnect-plan", streamInputId, plan)
  }

  recordReset(streamInputId: string, reason: ResetReason): void {
    this.#record("reset", streamInputId, { reason })
  }

  /**
   * The type parameter ties the fields to the type, so a caller cannot pair a type with the fields
   * of another.
   */
  #record<Type extends keyof RecordFields>(
    type: Type,
    streamInputId: string,
    fields: RecordFields[Type]
  ): void {
    // What a transport says of itself has a type of its own.
    const record = { ...fields, type, streamInputId, at: Date.now() } as SessionDebugRecord
    // A negative start counts from the end: with a limit of 200, the 201st record pushes out the
    // first. This copies the array for each record, which the limit keeps cheap.
    this.#records = [...this.#records, record].slice(-this.#maxRecords)
    this.#listeners.tell()
  }
}
