import { dirname, join } from "node:path"
import { APPLY_RECORDS_NAME_PATTERN } from "#shared/desktop/files-layer/ApplyRecords.ts"
import type { ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import type { ChangeSetOutcome } from "#shared/desktop/files-layer/messages.ts"
import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import { readKeptBytes } from "#shared/desktop/files-layer/readKeptBytes.ts"
import type { Logger } from "../../base/telemetry/index.ts"
import { fileChangeSet, holdRecords, updateChangeSet } from "../apply-records/index.ts"
import { expireBeyondLimit, rollBackApply } from "../folder-undo/index.ts"
import type { CallId, ChangeSetToRule, Ruling } from "./hostInterfaces.ts"

/** Follows each change set that may be applied, until it is filed for its undo or taken back. */
export interface Applies {
  /** Before the process hears that it may apply. */
  readonly follow: (changeSet: ChangeSetToRule, ruling: Ruling) => void
  /** The process is done with a change set. Resolves when it is filed, or taken back. */
  readonly settle: (callId: CallId, outcome: ChangeSetOutcome) => Promise<void>
  /** Nobody wants the call's changes any more, made or not. */
  readonly cancel: (callId: CallId) => void
  /** The process has gone: what it has not finished is taken back. */
  readonly settleAll: () => Promise<void>
}

interface Apply {
  readonly callId: CallId
  readonly recordsFolder: string
  readonly toolCallId: string | null
  /** Forgotten once they are filed: a session has many change sets, and some are large. */
  entries: readonly ChangeSetEntry[]
  readonly title: LateTitle
  /** Lets others at the records, and tells that this is over. Does so once. */
  readonly finish: () => void
  status: "applying" | "applied" | "cancelled"
  /** In milliseconds, once it is applied. */
  appliedAt: number
  filing: Promise<void>
}

/** Less of it waits for the next start. */
const LARGE_BYTES = 100_000_000

/** Of all changes of this app: two of the same millisecond still have an order. */
let lastAppliedAt = 0

const takingBack = new Set<Promise<void>>()

/** Resolves when no folder is on its way back any more. */
export async function afterTakingBack(): Promise<void> {
  await Promise.all(takingBack)
}

export function createApplies({
  undoFolder,
  mountedRoot,
  readChatId,
  log
}: {
  readonly undoFolder: string | undefined
  readonly mountedRoot: MountedRoot
  readonly readChatId: () => string | null
  readonly log: Logger
}): Applies {
  const applies = new Map<CallId, Apply>()
  /** Whom to tell of changes that keep no records. */
  const unrecorded = new Map<CallId, () => void>()

  async function takeBack(apply: Apply, cutAt: number): Promise<void> {
    const work = rollBack(apply, cutAt)
    takingBack.add(work)
    await work
    takingBack.delete(work)
  }

  async function rollBack(apply: Apply, cutAt: number): Promise<void> {
    const { callId, recordsFolder } = apply
    // A cancelled call may just be on its way into the records.
    await apply.filing
    const release = holdRecords(recordsFolder)
    try {
      const counts = await rollBackApply({ recordsFolder, mountedRoot, cutAt })
      log.info("Local Folder change set rolled back", { callId, ...counts })
    } catch (error) {
      log.warn("Local Folder change set rollback failed", { callId, error })
    } finally {
      release()
      apply.finish()
    }
  }

  async function file(apply: Apply): Promise<void> {
    const { callId, recordsFolder, toolCallId, entries, appliedAt, title } = apply
    const titleNow = title.now()
    try {
      const isFiled = await fileChangeSet(recordsFolder, {
        entries,
        chatId: readChatId(),
        toolCallId,
        appliedAt,
        mountedRoot,
        ...(titleNow !== null && { title: titleNow })
      })
      // The changes stand, and the user has wanted them: they only can't be undone.
      if (!isFiled) log.warn("Local Folder change set couldn't be filed for Undo", { callId })
      else if (titleNow === null) void addTitle(apply)
    } catch (error) {
      log.warn("Local Folder change set couldn't be filed for Undo", { callId, error })
    } finally {
      apply.entries = []
      apply.finish()
    }
    if (readKeptBytes(entries) > LARGE_BYTES) void limitKept(apply)
  }

  async function limitKept({ callId, recordsFolder }: Apply): Promise<void> {
    try {
      await expireBeyondLimit(dirname(recordsFolder), { isLastKept: true })
    } catch (error) {
      log.warn("Local Folder undos couldn't be limited", { callId, error })
    }
  }

  async function addTitle({ callId, recordsFolder, title }: Apply): Promise<void> {
    try {
      const late = await title.later
      if (late === null) return
      await updateChangeSet(recordsFolder, (changeSet) => ({ ...changeSet, title: late }))
    } catch (error) {
      log.warn("Local Folder change set title for Undo couldn't be filed", { callId, error })
    }
  }

  return {
    follow({ callId, call, entries, records }, { readUndoTitle, onFinished = () => {} }) {
      if (undoFolder === undefined || !records || !APPLY_RECORDS_NAME_PATTERN.test(records)) {
        unrecorded.set(callId, onFinished)
        return
      }
      const recordsFolder = join(undoFolder, records)
      const release = holdRecords(recordsFolder)
      let isFinished = false
      applies.set(callId, {
        callId,
        recordsFolder,
        toolCallId: call?.toolCallId ?? null,
        entries,
        title: waitForTitle(readUndoTitle?.() ?? Promise.resolve(null)),
        finish() {
          if (isFinished) return
          isFinished = true
          release()
          onFinished()
        },
        status: "applying",
        appliedAt: 0,
        filing: Promise.resolve()
      })
    },
    async settle(callId, outcome) {
      unrecorded.get(callId)?.()
      unrecorded.delete(callId)
      const apply = applies.get(callId)
      if (!apply) return
      if (outcome === "applied" && apply.status === "applying") {
        lastAppliedAt = Math.max(Date.now(), lastAppliedAt + 1)
        apply.status = "applied"
        apply.appliedAt = lastAppliedAt
        apply.filing = file(apply)
        await apply.filing
        return
      }
      applies.delete(callId)
      const isToTakeBack =
        outcome === "cancelled" || outcome === "failed" || apply.status === "cancelled"
      if (isToTakeBack) await takeBack(apply, Date.now())
      else apply.finish()
    },
    cancel(callId) {
      const apply = applies.get(callId)
      if (apply?.status === "applying") apply.status = "cancelled"
      if (apply?.status !== "applied") return
      applies.delete(callId)
      void takeBack(apply, apply.appliedAt)
    },
    async settleAll() {
      const unfinished = [...applies.values()].filter(({ status }) => status !== "applied")
      applies.clear()
      for (const onFinished of unrecorded.values()) onFinished()
      unrecorded.clear()
      // The last first: a later call may have changed what an earlier one has made.
      for (const apply of unfinished.toReversed()) await takeBack(apply, Date.now())
    }
  }
}

interface LateTitle {
  /** Null while there is none. */
  readonly now: () => string | null
  readonly later: Promise<string | null>
}

function waitForTitle(later: Promise<string | null>): LateTitle {
  let title: string | null = null
  later.then(
    (text) => void (title = text),
    // Whoever files it late hears of the failure.
    () => {}
  )
  return { now: () => title, later }
}
