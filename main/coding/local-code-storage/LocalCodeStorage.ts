import type {
  ArchiveAnswer,
  CleanupAnswer,
  DeleteAnswer,
  StorageRequest
} from "#shared/desktop/local-code-storage/rpc.ts"
import type { StorageUsage } from "../code-backend/index.ts"
import { entryPath } from "./entryPath.ts"
import { measuredFreed } from "./measuredFreed.ts"

/** Coding on this machine, as far as it takes space. */
export interface MeasuredCoding {
  readonly isMeasured: () => Promise<boolean>
  readonly read: () => Promise<StorageUsage>
  /** Null when nobody could say it in time. */
  readonly measureAfterChange: (sessionIds: readonly string[]) => Promise<StorageUsage | null>
  readonly archive: (sessionIds: readonly string[]) => Promise<ArchiveAnswer>
  readonly deleteSessions: (
    sessionIds: readonly string[]
  ) => Promise<Pick<DeleteAnswer, "removed" | "kept">>
  readonly removeLeftovers: (leftovers: {
    readonly worktreeIds: string[]
    readonly folderIds: string[]
    readonly withChanges: boolean
  }) => Promise<{
    readonly removed: readonly string[]
    readonly kept: readonly { readonly id: string; readonly reason: string }[]
  }>
}

export interface LocalCodeStorageOptions {
  readonly reveal: (path: string) => Promise<void>
  readonly track: (event: string, properties: Readonly<Record<string, unknown>>) => void
}

/** What the storage settings ask for. What it tells of freed space was measured, not estimated. */
export class LocalCodeStorage {
  readonly #options: LocalCodeStorageOptions

  constructor(options: LocalCodeStorageOptions) {
    this.#options = options
  }

  async read(coding: MeasuredCoding): Promise<StorageUsage | null> {
    return (await coding.isMeasured()) ? coding.read() : null
  }

  async archive(
    coding: MeasuredCoding,
    { sessionIds, ...request }: StorageRequest
  ): Promise<ArchiveAnswer> {
    const { snapshot } = await coding.read()
    const answer = await coding.archive(sessionIds)
    // Nobody waits for it: lists show it already, and the figures follow by themselves.
    void coding.measureAfterChange(answer.archived).then((after) =>
      this.#options.track("local_code_sessions_archived", {
        ...request,
        count: answer.archived.length,
        freedBytes:
          snapshot && after?.snapshot && measuredFreed(snapshot, after.snapshot, answer.archived)
      })
    )
    return answer
  }

  async deleteSessions(
    coding: MeasuredCoding,
    { sessionIds, ...request }: StorageRequest
  ): Promise<DeleteAnswer> {
    const { snapshot } = await coding.read()
    const answer = await coding.deleteSessions(sessionIds)
    const removed = new Set(answer.removed)
    const after = removed.size > 0 ? await coding.measureAfterChange(answer.removed) : null
    const histories = (snapshot?.sessions ?? [])
      .filter(({ sessionId }) => removed.has(sessionId))
      .reduce((sum, { historyBytes }) => sum + historyBytes, 0)
    const worktrees =
      snapshot && after?.snapshot ? measuredFreed(snapshot, after.snapshot, answer.removed) : 0
    const freed = {
      freedBytes: histories + worktrees,
      freedBytesAtLeast: removed.size > 0 && !(snapshot && after?.snapshot)
    }
    const count = removed.size
    this.#options.track("local_code_sessions_deleted", { ...request, ...freed, count })
    return { ...answer, ...freed }
  }

  /** Only what is in the way: never a worktree that somebody has made themselves. */
  async cleanUp(
    coding: MeasuredCoding,
    chosen: {
      readonly worktreeIds: readonly string[]
      readonly folderIds: readonly string[]
      readonly withChanges?: boolean
    }
  ): Promise<CleanupAnswer> {
    const { snapshot } = await coding.read()
    const worktrees = (snapshot?.worktrees ?? []).filter(
      ({ id, leftover, managed }) => leftover && managed && chosen.worktreeIds.includes(id)
    )
    const folders = (snapshot?.leftoverCleanup.unknownFolders ?? []).filter(({ id }) =>
      chosen.folderIds.includes(id)
    )
    const { removed, kept } = await coding.removeLeftovers({
      worktreeIds: worktrees.map(({ id }) => id),
      folderIds: folders.map(({ id }) => id),
      withChanges: chosen.withChanges ?? false
    })
    const keptFor = (wanted: string) =>
      kept.flatMap(({ id, reason }) => (reason === wanted ? [id] : []))
    return {
      removed,
      uncommitted: keptFor("uncommitted"),
      tooLarge: keptFor("too_large"),
      freedBytes: [...worktrees, ...folders]
        .filter(({ id }) => removed.includes(id))
        .reduce((sum, { bytes }) => sum + (bytes ?? 0), 0)
    }
  }

  /** False when it has gone. */
  async reveal(coding: MeasuredCoding, entryId: string): Promise<boolean> {
    const path = entryPath((await coding.read()).snapshot, entryId)
    if (path === null) return false
    await this.#options.reveal(path)
    return true
  }
}
