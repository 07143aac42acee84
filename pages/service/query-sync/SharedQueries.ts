import type { Query, QueryClient } from "@tanstack/react-query"
import type { SyncedData, SyncedKey, SyncedValue } from "#shared/desktop/query-sync/rpc.ts"
import { growingQueries } from "#shared/desktop/query-sync/syncedProcedures.ts"
import { transformer } from "#shared/service/transformer.ts"
import { onValues } from "../../base/rpc/index.ts"
import { logFailure } from "../../base/telemetry/index.ts"
import type { FetchAnswers } from "./fetchAnswers.ts"
import { firstPageOf } from "./firstPageOf.ts"
import { isNewerThanLocal } from "./isNewerThanLocal.ts"
import { isTemporaryChat } from "./isTemporaryChat.ts"
import type { QuerySyncRuntime } from "./querySyncLink.ts"
import { QueryTimes } from "./QueryTimes.ts"
import { keepNewerPushed, sharedPartOf, writePushed } from "./writePushed.ts"

/**
 * Between two writes of data that grows. Each is the whole first page, as text, and the other windows and
 * the disk get it, too.
 */
const GROWTH_INTERVAL_MS = 2000

/** A query that the page shows, and so follows. */
interface Watch {
  readonly stop: () => void
  /** The window's last write that a value from the main process has to hold. */
  lastWrite: number
  /** A write is on its way. */
  awaitingEcho: boolean
  /** The data has changed again since that write. */
  isBehind: boolean
  /** When that write left. */
  sentAt: number
  /** Sends what has grown since, when it is time to. */
  later: { readonly timer: ReturnType<typeof setTimeout>; readonly send: () => void } | null
}

interface SharedQueriesOptions {
  readonly queryClient: QueryClient
  readonly runtime: QuerySyncRuntime
  readonly answers: FetchAnswers
  /** Asks the service again for what the page shows. */
  readonly refresh: (query: Query) => void
}

/** The page's side of the queries that windows share: takes what others change, and sends its own. */
export class SharedQueries {
  readonly writer = crypto.randomUUID()
  readonly times = new QueryTimes()
  readonly #options: SharedQueriesOptions
  readonly #watches = new Map<string, Watch>()
  #generation = 0
  #writeCount = 0

  constructor(options: SharedQueriesOptions) {
    this.#options = options
  }

  /** The highest one that the main process has told of. */
  get generation(): number {
    return this.#generation
  }

  learnGeneration = (generation: number): void => {
    this.#generation = Math.max(this.#generation, generation)
  }

  isWatched(query: Query): boolean {
    return this.#watches.has(query.queryHash)
  }

  watch(query: Query, key: SyncedKey): void {
    if (this.isWatched(query)) return
    const { runtime } = this.#options
    const store = runtime.subscription("querySync.watch", { ...key, writer: this.writer })
    const stop = onValues(store, (value) => this.#receive(query, value))
    this.#watches.set(query.queryHash, {
      stop,
      lastWrite: 0,
      awaitingEcho: false,
      isBehind: false,
      sentAt: 0,
      later: null
    })
  }

  unwatch({ queryHash }: Query): void {
    const watch = this.#watches.get(queryHash)
    watch?.stop()
    if (watch) forgetLater(watch)
    this.#watches.delete(queryHash)
  }

  unwatchAll(): void {
    for (const watch of this.#watches.values()) {
      watch.stop()
      forgetLater(watch)
    }
    this.#watches.clear()
  }

  /** Sends what waits for a calm moment: this is the last of it for a while. */
  sendNow({ queryHash }: Query): void {
    this.#watches.get(queryHash)?.later?.send()
  }

  hearFetch(query: Query): void {
    const time = this.times.of(query)
    time.fetchStartedAt = Date.now()
    time.writeAtFetch = this.#writeCount
  }

  hearFetched(query: Query, key: SyncedKey): void {
    const { queryClient, answers } = this.#options
    const watch = this.#watches.get(query.queryHash)
    // What it was behind with has been replaced.
    if (watch) {
      watch.isBehind = false
      forgetLater(watch)
    }
    const time = this.times.of(query)
    const stamp = answers.take(key.path, key.input)
    time.dataGeneration = stamp?.generation ?? this.#generation
    time.basedOn = stamp?.updatedAt
    time.dataAskedAt = stamp?.updatedAt ?? time.fetchStartedAt
    const isCurrent = stamp && !isNewerThanLocal(query, time.pushed, this.times)
    if (isCurrent || keepNewerPushed(queryClient, query, time.fetchStartedAt, this.times)) return
    this.#send(query, key)
  }

  /** The page itself has changed the data. */
  hearWritten(query: Query, key: SyncedKey): void {
    this.times.of(query).dataAskedAt = Date.now()
    this.#send(query, key)
  }

  #receive(query: Query, value: SyncedValue): void {
    if (!value) return
    this.learnGeneration(value.generation)
    if ("data" in value) {
      this.times.of(query).pushed = value
      this.#takeOver(query, value)
      return
    }
    // A fetch that is under way brings what counts now.
    const isIdle = query.state.fetchStatus === "idle"
    if (isIdle && isNewerThanLocal(query, value, this.times)) this.#options.refresh(query)
  }

  /** Unless the value is older than the page's data, or lacks what the page has made of it. */
  #takeOver(query: Query, value: SyncedData | null): void {
    const watch = this.#watches.get(query.queryHash)
    if (!value || !watch || value.lastWrite < watch.lastWrite) return
    if (watch.awaitingEcho || watch.later) return
    if (!isNewerThanLocal(query, value, this.times)) return
    writePushed(this.#options.queryClient, query, value, this.times)
  }

  /** One at a time for a watched query: an answer that still grows changes faster than it is sent. */
  #send(query: Query, key: SyncedKey): void {
    if (isTemporaryChat(key.path, query.state.data)) return
    const watch = this.#watches.get(query.queryHash)
    if (watch?.awaitingEcho) watch.isBehind = true
    else if (watch && growingQueries.has(key.path)) this.#sendGrowth(watch, query, key)
    else this.#sendShared(query, key)
  }

  #sendGrowth(watch: Watch, query: Query, key: SyncedKey): void {
    if (watch.later) return
    const send = (): void => {
      forgetLater(watch)
      this.#sendShared(query, key)
      // There was nothing new to send, and others may have written meanwhile.
      if (!watch.awaitingEcho) this.#takeOver(query, this.times.of(query).pushed)
    }
    const wait = watch.sentAt + GROWTH_INTERVAL_MS - Date.now()
    if (wait <= 0) send()
    else watch.later = { timer: setTimeout(send, wait), send }
  }

  #sendShared(query: Query, key: SyncedKey): void {
    if (key.type === "infinite") this.#sendFirstPage(query, key)
    else void this.#sendWrite(query, key, query.state.data)
  }

  #sendFirstPage(query: Query, key: SyncedKey): void {
    const first = firstPageOf(query.state.data)
    const isKnown = first?.pages[0] === this.times.of(query).known?.data
    if (first && !isKnown) void this.#sendWrite(query, key, first)
  }

  async #sendWrite(query: Query, key: SyncedKey, data: unknown): Promise<void> {
    const { writer } = this
    const time = this.times.of(query)
    const text = transformer.stringify(data)
    const generation = (time.dataGeneration ??= this.#generation)
    const write = ++this.#writeCount
    time.known = { data: sharedPartOf(data), text }
    const watch = this.#watches.get(query.queryHash)
    if (watch) {
      watch.lastWrite = write
      watch.awaitingEcho = true
      watch.sentAt = Date.now()
    }

    let lastApplied = 0
    try {
      const request = { ...key, data: text, writer, write, generation }
      const result = await this.#options.runtime.command("querySync.write", request)
      if (result.ok) lastApplied = result.value
    } catch (cause) {
      logFailure("Main did not take a change of a query", { path: key.path, cause })
    }
    if (!watch) return
    watch.awaitingEcho = false
    if (lastApplied < write) watch.lastWrite = lastApplied
    if (watch.isBehind) {
      watch.isBehind = false
      this.#send(query, key)
    } else this.#takeOver(query, time.pushed)
  }
}

function forgetLater(watch: Watch): void {
  clearTimeout(watch.later?.timer)
  watch.later = null
}
