import type { Query } from "@tanstack/react-query"
import type { SyncedData } from "#shared/desktop/query-sync/rpc.ts"

/** What the sync knows of one query's local data. */
export interface QueryTime {
  /** In which the data was fetched or made. */
  dataGeneration: number | undefined
  /** When the data was asked for or made; pushed values that are newer replace it. */
  dataAskedAt: number
  /** `updatedAt` of the main process's value that the data began with. */
  basedOn: number | undefined
  fetchStartedAt: number
  /** Number of the window's last write when the last fetch began. */
  writeAtFetch: number
  /** The last value that the main process pushed. */
  pushed: SyncedData | null
  /** Data whose text is known: for an infinite query its first page. */
  known: { readonly data: unknown; readonly text: string } | null
}

export class QueryTimes {
  /** The cache changes because the main process says so, and needs not be told. */
  isWritingPushed = false
  readonly #times = new WeakMap<Query, QueryTime>()

  of(query: Query): QueryTime {
    const time = this.#times.get(query) ?? {
      dataGeneration: undefined,
      dataAskedAt: 0,
      basedOn: undefined,
      fetchStartedAt: 0,
      writeAtFetch: 0,
      pushed: null,
      known: null
    }
    this.#times.set(query, time)
    return time
  }
}
