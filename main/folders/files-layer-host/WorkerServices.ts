/*
 * Carries out uploads, downloads and moves to the Trash that the process asks for by call id. What
 * a transfer may reach is read from the pending request, and what may be trashed from entries
 * allowed beforehand, so a message alone opens nothing. Each call has at most one registered
 * transfer, which can be aborted by its id. Refusals and failures come back as outcomes.
 */
import type { ChangeSetEntry, ChangeSetEntryOf } from "#shared/desktop/files-layer/ChangeSet.ts"
import type { FromFilesLayer, ToFilesLayer } from "#shared/desktop/files-layer/messages.ts"
import { isAsSeen, safeDisk } from "../disk-access/index.ts"
import { toDiskPath } from "../mount-paths/index.ts"
import { readCallDownloadTargets, readCallUploadTarget } from "./callTargets.ts"
import type { CallId, Downloaded, FilesLayerHostOptions } from "./hostInterfaces.ts"
import type { PendingRequest } from "./Requests.ts"

/** A folder may hold many files, and another volume's Trash may have to be made first. */
const TRASH_DEADLINE_MS = 60_000

type TrashOutcome = ToFilesLayer<"trashed">["outcome"]
type UploadOutcome = ToFilesLayer<"uploaded">["outcome"]

/** What the process can't do itself: it has no network, and no Trash. */
export class WorkerServices {
  readonly #options: FilesLayerHostOptions
  readonly #transfers = new Map<CallId, AbortController>()
  /** What a ruled change set moves to the Trash, by the call and the mount path. */
  readonly #trashes = new Map<CallId, Map<string, ChangeSetEntryOf<"trashed">>>()

  constructor(options: FilesLayerHostOptions) {
    this.#options = options
  }

  async upload(
    { callId, bytes }: FromFilesLayer<"upload">,
    call: PendingRequest | undefined
  ): Promise<UploadOutcome> {
    const { log, upload } = this.#options
    // The address, headers and size limit come from the request; the process adds only the bytes.
    // Without a pending request there is no target, and the upload is refused.
    const target = call ? readCallUploadTarget(call.request) : null
    const sizeBytes = bytes.length
    // Exactly maxBytes still passes. A second transfer is refused while one of the same call is
    // registered, since it would replace the controller that abort needs.
    if (!target || sizeBytes > target.maxBytes || this.#transfers.has(callId)) {
      log.warn("Local Folder transfer refused", { sizeBytes })
      return "refused"
    }
    const startedAt = performance.now()
    const { url, headers } = target
    const outcome = await this.#transfer(callId, (signal) =>
      upload({ url, headers, bytes, signal }).catch(() => "failed" as const)
    )
    const durationMs = Math.round(performance.now() - startedAt)
    log.info("Local Folder transfer finished", { outcome, sizeBytes, durationMs })
    return outcome
  }

  async download(callId: CallId, call: PendingRequest | undefined): Promise<Downloaded> {
    const targets = call ? readCallDownloadTargets(call.request) : null
    if (targets?.status !== "ok" || this.#transfers.has(callId)) {
      this.#options.log.warn("Local Folder download refused")
      return { outcome: "refused", files: [] }
    }
    const { files } = targets
    // A rejected download tells its cause by the signal: "canceled" after an abort, "failed"
    // otherwise.
    return this.#transfer(callId, (signal) =>
      this.#options
        .download({ files, signal })
        .catch(() => ({ outcome: signal.aborted ? "canceled" : "failed", files: [] }) as const)
    )
  }

  async #transfer<Outcome>(
    callId: CallId,
    run: (signal: AbortSignal) => Promise<Outcome>
  ): Promise<Outcome> {
    const controller = new AbortController()
    this.#transfers.set(callId, controller)
    try {
      return await run(controller.signal)
    } finally {
      // An abort takes the entry out at once, so the same call may have registered a new transfer
      // before this one ends. Comparing controllers keeps the old one from removing the new one's
      // entry.
      if (this.#transfers.get(callId) === controller) this.#transfers.delete(callId)
    }
  }

  /** Of the changes that somebody has let through. */
  allowTrash(callId: CallId, entries: readonly ChangeSetEntry[]): void {
    const trashed = entries.filter((entry) => entry.type === "trashed")
    if (trashed.length > 0) {
      // Replaces whatever was allowed for this call before.
      this.#trashes.set(callId, new Map(trashed.map((entry) => [entry.path, entry])))
    }
  }

  async moveToTrash({ callId, path }: FromFilesLayer<"trash">): Promise<TrashOutcome> {
    const { log } = this.#options
    // Taken and removed without an await in between, so two messages for one path can't both get
    // the entry. A move that fails or times out has used it up as well.
    const entry = this.#trashes.get(callId)?.get(path)
    // Each path moves once: what stands there next is something else.
    this.#trashes.get(callId)?.delete(path)
    if (!entry) {
      log.warn("Local Folder move to the Trash refused")
      return "refused"
    }
    // The deadline ends the waiting, not the move: after "timed_out" the entry may still reach the
    // Trash. Both results of the move are turned into values, so a late failure causes no
    // unhandled rejection.
    const { promise: deadline, resolve } = Promise.withResolvers<TrashOutcome>()
    const timer = setTimeout(() => resolve("timed_out"), TRASH_DEADLINE_MS)
    const outcome = await Promise.race([
      this.#trash(entry).then(
        () => "trashed" as const,
        () => "failed" as const
      ),
      deadline
    ])
    clearTimeout(timer)
    log.info("Local Folder move to the Trash finished", { outcome })
    return outcome
  }

  /** The system's Trash takes any path, so links on the way and another entry are looked for here. */
  async #trash({ path, was }: ChangeSetEntryOf<"trashed">): Promise<void> {
    const diskPath = toDiskPath(path, this.#options.folderPath)
    const standing = diskPath === null ? null : await safeDisk.lstat(diskPath)
    // With a recorded state in was, the entry on disk must still match it; without one, it is
    // enough that something stands there. The error thrown here reaches the process as "failed".
    if (diskPath === null || standing === null || (was && !isAsSeen(standing, was))) {
      throw new Error("Nothing stands there, or something else")
    }
    await this.#options.moveToTrash(diskPath)
  }

  forgetTrash(callId: CallId): void {
    this.#trashes.delete(callId)
  }

  /**
   * Frees the id for a new transfer without waiting for the old one to end. Allowed moves to the
   * Trash stay until forgetTrash or abortAll.
   */
  abort(callId: CallId): void {
    this.#transfers.get(callId)?.abort()
    this.#transfers.delete(callId)
  }

  /**
   * Later requests to move something to the Trash are refused, but a move already under way goes
   * on.
   */
  abortAll(): void {
    for (const controller of this.#transfers.values()) controller.abort()
    this.#transfers.clear()
    this.#trashes.clear()
  }
}
