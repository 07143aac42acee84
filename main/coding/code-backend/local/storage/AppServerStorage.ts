import type { ParamsOf } from "#shared/desktop/agent-runtime/methods.ts"
import {
  AppServerStorageUsageUpdatedParamsSchema,
  STORAGE_USAGE_UPDATED
} from "#shared/desktop/agent-runtime/notifications.ts"
import {
  AppServerStorageUsageReadResponseSchema,
  AppServerStorageUsageRefreshResponseSchema,
  storageMethods,
  type AppServerStorageUsage
} from "#shared/desktop/agent-runtime/storage.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { getLogger, logFault } from "../../../../base/telemetry/index.ts"
import type { RpcAppServerConnection } from "../../../agent-runtime/index.ts"
import {
  storageUsageFromAppServer,
  type SessionContext,
  type StorageUsage
} from "./storageUsageFromAppServer.ts"

/** A large disk takes its time. Whoever has changed something does not wait for ever. */
const SCAN_TIMEOUT_MS = 20_000

const logger = getLogger("code-backend")

/** A session as the runtime has measured it. */
export interface MeasuredSession {
  /** Its id at the runtime. */
  readonly sessionId: string
  readonly cwd: string | null
}

export interface StorageHost {
  readonly catalogueConnection: () => Promise<RpcAppServerConnection>
  readonly codeSessionId: (appServerSessionId: string) => string
  readonly appServerSessionId: (codeSessionId: string) => string
  readonly isAttached: (codeSessionId: string) => boolean
  readonly isWorking: (codeSessionId: string) => boolean
  readonly isHidden: (codeSessionId: string) => boolean
  /** By the runtime's ids, the local project in whose list each stands. */
  readonly listedProjectIds: (
    sessions: readonly MeasuredSession[]
  ) => Promise<ReadonlyMap<string, string>>
}

export interface StorageUpdate extends StorageUsage {
  readonly eventId: number
  /** The scan has ended. */
  readonly complete: boolean
  readonly scanId: string | null
}

type Listener = (update: StorageUpdate) => void
type ProjectIds = Promise<ReadonlyMap<string, string>>

/** Follows how much space coding takes on this disk. */
export class AppServerStorage {
  readonly #host: StorageHost
  readonly #listeners = new Listeners<[update: StorageUpdate]>(logFault)
  #connection: RpcAppServerConnection | undefined
  #stopListening: () => void = () => {}
  /** Updates reach their listeners one after the other. */
  #delivery: Promise<void> = Promise.resolve()
  /** Of the last measurement: its figures come more than once. */
  #projectIds: { readonly key: string; readonly ids: ProjectIds } | null = null

  constructor(host: StorageHost) {
    this.#host = host
  }

  bind(connection: RpcAppServerConnection): void {
    this.#stopListening()
    this.#connection = connection
    this.#stopListening = connection.onMessage(({ method, params }) => {
      if (method !== STORAGE_USAGE_UPDATED) return
      const update = AppServerStorageUsageUpdatedParamsSchema.safeParse(params)
      if (!update.success) {
        logger.warn(`App server emitted an invalid storage usage update: ${update.error.message}`)
        return
      }
      this.#delivery = this.#delivery.then(() => this.#deliver(update.data))
    })
    void this.#registerForUpdates(connection)
  }

  follow(listener: Listener): () => void {
    const stop = this.#listeners.subscribe(listener)
    if (this.#listeners.size === 1 && this.#connection) {
      void this.#registerForUpdates(this.#connection)
    }
    return stop
  }

  /** As it was measured last. Without a measurement, one begins. */
  async read(): Promise<StorageUsage> {
    const connection = await this.#host.catalogueConnection()
    const usage = await connection.requestParsed(
      "storage/usage/read",
      {},
      AppServerStorageUsageReadResponseSchema
    )
    return storageUsageFromAppServer(usage, await this.#sessionContext(usage))
  }

  /** Measures again, unless that is being done. */
  async refresh(): Promise<void> {
    const connection = await this.#host.catalogueConnection()
    await connection.request("storage/usage/refresh", {})
  }

  /** How it stands now that these sessions were changed. Null when nobody could say it in time. */
  async measureAfterChange(codeSessionIds: readonly string[]): Promise<StorageUsage | null> {
    const { promise, resolve } = Promise.withResolvers<StorageUsage | null>()
    let scanId: string | null | undefined
    // The scan can end before its name is known.
    const ended = new Map<string | null, StorageUsage>()
    const stop = this.follow((update) => {
      if (!update.complete) return
      if (update.scanId === scanId) resolve(update)
      else ended.set(update.scanId, update)
    })
    const timer = setTimeout(() => resolve(null), SCAN_TIMEOUT_MS)
    try {
      const waitForSessionIds = codeSessionIds.map(this.#host.appServerSessionId)
      scanId = await this.refreshAfterChange({ waitForSessionIds })
      return scanId === null ? null : (ended.get(scanId) ?? (await promise))
    } finally {
      clearTimeout(timer)
      stop()
    }
  }

  /** Removes what no session uses. Gives what went, and what had to stay. */
  async removeLeftovers(params: ParamsOf<"storage/leftovers/remove">) {
    const connection = await this.#host.catalogueConnection()
    const method = "storage/leftovers/remove"
    return connection.requestParsed(method, params, storageMethods[method].result)
  }

  /** After something was archived or deleted. Gives the scan that counts it. */
  async refreshAfterChange(params: ParamsOf<"storage/usage/refresh">): Promise<string | null> {
    try {
      const connection = await this.#host.catalogueConnection()
      const { scanId } = await connection.requestParsed(
        "storage/usage/refresh",
        params,
        AppServerStorageUsageRefreshResponseSchema
      )
      return scanId ?? null
    } catch (error) {
      logger.warn(`Failed to refresh storage usage after a change: ${String(error)}`)
      return null
    }
  }

  /** The runtime tells its figures to whoever has asked for them once. */
  async #registerForUpdates(connection: RpcAppServerConnection): Promise<void> {
    if (this.#listeners.size === 0) return
    try {
      await connection.request("storage/usage/read", {})
    } catch (error) {
      logger.warn(`Could not subscribe to storage usage updates: ${String(error)}`)
    }
  }

  async #deliver({
    eventId,
    complete,
    scanId = null,
    ...usage
  }: AppServerStorageUsage & {
    readonly eventId: number
    readonly complete: boolean
    readonly scanId?: string | null | undefined
  }): Promise<void> {
    if (this.#listeners.size === 0) return
    try {
      const context = await this.#sessionContext(usage)
      const update = { ...storageUsageFromAppServer(usage, context), eventId, complete, scanId }
      this.#listeners.tell(update)
    } catch (error) {
      logger.warn(`Failed to deliver a storage usage update: ${String(error)}`)
    }
  }

  async #sessionContext({ snapshot }: AppServerStorageUsage): Promise<SessionContext> {
    const sessions = (snapshot?.sessions ?? []).map(({ sessionId, cwd = null }) => ({
      sessionId,
      cwd
    }))
    const projectIds = await this.#projectIdsOf(snapshot?.measuredAt, sessions)
    const { codeSessionId, isAttached, isWorking, isHidden } = this.#host
    return {
      codeSessionId,
      projectId: (id) => projectIds.get(id) ?? null,
      isAttached,
      isWorking,
      isHidden
    }
  }

  #projectIdsOf(measuredAt: number | undefined, sessions: readonly MeasuredSession[]): ProjectIds {
    if (measuredAt === undefined) return this.#host.listedProjectIds(sessions)
    const key = JSON.stringify([measuredAt, sessions])
    if (this.#projectIds?.key === key) return this.#projectIds.ids
    const entry = { key, ids: this.#host.listedProjectIds(sessions) }
    this.#projectIds = entry
    entry.ids.catch(() => {
      if (this.#projectIds === entry) this.#projectIds = null
    })
    return entry.ids
  }
}
