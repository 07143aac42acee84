/*
 * Starts import jobs over the catalogue connection and turns the runtime's updates into a single
 * `import_finished` notification for each finished revision. Updates arrive in two ways, as
 * `imports/updated` messages and as the answer to `imports/read`, and both pass through
 * `publishImportJob`, which checks the connection and the order of events. When the followed
 * connection fails, a recovery asks for a new one and reads the present state from it. A recovery
 * that fails is repeated after a growing delay until the backend is closed.
 */
import type { ParamsOf } from "#shared/desktop/agent-runtime/methods.ts"
import {
  AppServerImportJobUpdatedParamsSchema,
  ImportJobStartResponseSchema,
  type AppServerImportJob
} from "#shared/desktop/agent-runtime/storage.ts"
import type { Notification } from "#shared/service/code/notifications.ts"
import type { ImportJob } from "#shared/service/code/projects.ts"
import { getLogger } from "../../../../base/telemetry/index.ts"
import type { RpcAppServerConnection } from "../../../agent-runtime/index.ts"
import type { LocalBackend } from "../LocalBackend.ts"

const IMPORT_JOB_RECOVERY_RETRY_INITIAL_DELAY_MS = 1000
const IMPORT_JOB_RECOVERY_RETRY_MAX_DELAY_MS = 60_000

const logger = getLogger("code-backend")

/**
 * `eventId` puts updates in order within one connection. `job` is null when there is no job to
 * tell of.
 */
interface Update {
  readonly eventId: number
  readonly job: AppServerImportJob | null
}

/** Follows sessions of other agent programs on their way into this one. */
export class ImportJobs {
  readonly #backend: Pick<LocalBackend, "catalogueConnection" | "isClosed" | "notifications">
  readonly #invalidateImportedState: () => void
  /**
   * The connection whose updates count, with the highest event id taken from it. It is null before
   * the first binding and after an error of that connection.
   */
  #source: { readonly connection: RpcAppServerConnection; eventId: number } | null = null
  #stopListening: () => void = () => {}
  /**
   * Unlike `#source`, this survives a change of connection, so a finished job that is read again
   * afterwards isn't announced twice.
   */
  #last: Update | null = null
  #latestImportFinishedNotification: Notification | undefined
  #recovery: Promise<void> | null = null
  #timer: NodeJS.Timeout | undefined
  #failureCount = 0

  constructor(
    backend: Pick<LocalBackend, "catalogueConnection" | "isClosed" | "notifications">,
    invalidateImportedState: () => void
  ) {
    this.#backend = backend
    this.#invalidateImportedState = invalidateImportedState
  }

  /** For pages that were not there when it was told. */
  get latestImportFinishedNotification(): Notification | undefined {
    return this.#latestImportFinishedNotification
  }

  async start(input: ParamsOf<"imports/start">): Promise<ImportJob> {
    const connection = await this.#backend.catalogueConnection()
    const { job } = await connection.requestParsed(
      "imports/start",
      input,
      ImportJobStartResponseSchema
    )
    // A new job has begun, so pages that open now shouldn't be told of the end of an earlier one.
    this.#latestImportFinishedNotification = undefined
    logger.info(
      `Local import job started job_id=${job.id} status=${job.status} harnesses=${input.harnesses.join(",")}`
    )
    return toImportJob(job)
  }

  bindImportJobNotifications(connection: RpcAppServerConnection): void {
    this.#stopListening()
    // Event ids are compared within one connection only. Starting from -1 lets the first update
    // through even if its id is 0.
    this.#source = { connection, eventId: -1 }
    const stopMessages = connection.onMessage(({ method, params }) => {
      if (method !== "imports/updated") return
      const update = AppServerImportJobUpdatedParamsSchema.safeParse(params)
      if (update.success) this.publishImportJob({ connection, update: update.data })
      else {
        throw new Error("App server emitted an invalid import job update", { cause: update.error })
      }
    })
    const stopErrors = connection.onError(() => {
      // A connection that has been replaced may still fail. That must not take away the newer
      // source.
      if (this.#source?.connection !== connection) return
      this.#source = null
      this.recoverImportJobSubscription()
    })
    this.#stopListening = () => {
      stopMessages()
      stopErrors()
    }
  }

  /** Whether the update counts: it comes from the connection that is followed. */
  publishImportJob({
    connection,
    update
  }: {
    readonly connection: RpcAppServerConnection
    readonly update: Update
  }): boolean {
    // False makes `#recover` try again later, since the connection it has read from isn't the one
    // that is bound.
    if (this.#source?.connection !== connection) return false
    // An older update changes nothing, yet the connection is the right one, hence true. After
    // event 7, event 5 stops here, while a second 7 goes on and is sorted out by the checks below.
    if (update.eventId < this.#source.eventId) return true
    this.#source.eventId = update.eventId
    // This and the next line need the previous update, so they come before `#last` is overwritten.
    const isNew = update.eventId !== this.#last?.eventId
    const before = toFinishedImportJob(this.#last?.job)
    this.#last = update
    const finished = toFinishedImportJob(update.job)
    if (!finished) this.#latestImportFinishedNotification = undefined
    else if (!isSameImportJobRevision(finished, before)) {
      // What was cached goes first, so that whoever reads again on hearing the notification
      // doesn't get the state from before the import.
      this.#invalidateImportedState()
      this.#latestImportFinishedNotification = this.#backend.notifications.publish({
        type: "import_finished",
        data: finished
      })
    }
    const { job } = update
    if (isNew && job) {
      logger.info(
        `Local import job updated event_id=${update.eventId} job_id=${job.id} status=${job.status}`
      )
    }
    return true
  }

  recoverImportJobSubscription(): void {
    // One recovery at a time: further errors while it runs add no second one.
    if (this.#backend.isClosed() || this.#recovery) return
    this.#recovery = this.#recover().finally(() => {
      this.#recovery = null
    })
  }

  scheduleImportJobRecovery(): void {
    if (this.#backend.isClosed() || this.#timer) return
    // The delay doubles with each failure in a row: 1000, 2000, 4000 and so on to 32,000 ms. The
    // seventh would be 64,000 and is cut to 60,000.
    const delay = Math.min(
      IMPORT_JOB_RECOVERY_RETRY_INITIAL_DELAY_MS * 2 ** this.#failureCount,
      IMPORT_JOB_RECOVERY_RETRY_MAX_DELAY_MS
    )
    this.#failureCount++
    // `unref` keeps a waiting retry from holding the process open.
    this.#timer = setTimeout(() => {
      // Cleared first, because a timer that is still set would stop the next retry from being
      // scheduled.
      this.#timer = undefined
      this.recoverImportJobSubscription()
    }, delay).unref()
  }

  close(): void {
    this.#stopListening()
    clearTimeout(this.#timer)
  }

  /** A new connection is bound as soon as somebody has got it. What was missed is read from it. */
  async #recover(): Promise<void> {
    try {
      const connection = await this.#backend.catalogueConnection()
      const update = await connection.requestParsed(
        "imports/read",
        {},
        AppServerImportJobUpdatedParamsSchema
      )
      // Only an update from the bound connection counts as success and brings the delay back to
      // its start.
      if (this.publishImportJob({ connection, update })) this.#failureCount = 0
      else this.scheduleImportJobRecovery()
    } catch (error) {
      logger.debug(`Could not recover import job subscription: ${String(error)}`)
      this.scheduleImportJobRecovery()
    }
  }
}

const toImportJob = ({ id, status, revision }: AppServerImportJob): ImportJob => ({
  id,
  status,
  revision
})

/**
 * Every status other than "running" counts as finished, so a job that failed is announced, too.
 */
const toFinishedImportJob = (job: AppServerImportJob | null | undefined): ImportJob | null =>
  job && job.status !== "running" ? toImportJob(job) : null

/**
 * The revision is compared as well as the id, so a job that finishes again with a new revision is
 * told of again. Without an earlier job the answer is false.
 */
const isSameImportJobRevision = (job: ImportJob, other: ImportJob | null): boolean =>
  job.id === other?.id && job.revision === other.revision
