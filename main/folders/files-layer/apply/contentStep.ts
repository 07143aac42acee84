/*
 * Builds the step that gives a created or a modified file its bytes, with one builder for each of
 * the two entry types. The hooks of a step share closure variables and rely on their order:
 * `prepare` looks at the disk, `record` describes the change for the journal, and `run` makes it.
 * What `run` leaves behind goes into `context.written` under the entry's path, where a metadata
 * step looks later to tell this apply's file from one that somebody has put there since.
 */
import type { ChangeSetEntryOf, SeenEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { describeNewBytes } from "../../apply-records/index.ts"
import { type HandleStat, toSeenEntry } from "../../disk-access/index.ts"
import { toFolderPath } from "../../mount-paths/index.ts"
import { type ApplyContext, toStepPlace } from "./ApplyContext.ts"
import { type ApplyStep, PHASES } from "./ApplyStep.ts"
import { changedMeanwhile } from "./changedMeanwhile.ts"
import { createFile } from "./createOnDisk.ts"
import { modifyFile } from "./modifyFile.ts"

/** Gives a new or a changed file its bytes. */
export function contentStep(
  context: ApplyContext,
  entry: ChangeSetEntryOf<"file_created" | "file_modified">
): ApplyStep {
  const step =
    entry.type === "file_created" ? creationStep(context, entry) : changeStep(context, entry)
  return {
    ...step,
    async run(journaled) {
      const left = await step.run(journaled)
      // A creation through native file changes gives no stat. Nothing is stored then, and the
      // metadata step can compare only the kind.
      if (left) context.written.set(entry.path, left)
      return left
    }
  }
}

function creationStep(context: ApplyContext, entry: ChangeSetEntryOf<"file_created">): ApplyStep {
  const { folder, readPendingBytes } = context
  return {
    entry,
    phase: PHASES.contents,
    ...toStepPlace(context, entry),
    landsAt: entry.path,
    record: () => ({ entry, newBytes: describeNewBytes(readPendingBytes(entry)) }),
    async run({ begin }) {
      // Announced before the file exists, so that a creation that breaks off is known to the
      // journal. If the place is already taken, `runStep` withdraws it on EEXIST.
      begin()
      return createFile({ folder, entry, bytes: readPendingBytes(entry) })
    }
  }
}

function changeStep(context: ApplyContext, entry: ChangeSetEntryOf<"file_modified">): ApplyStep {
  const { folder, places, versions, fileMetadata, readPendingBytes } = context
  const path = toFolderPath(entry.path)
  // Taken while the step is built, because `prepare` needs it before `record` runs. Null means
  // that no copy is kept.
  const version = versions.next()
  const metadata = fileMetadata.get(entry.path)
  // `prepare` may replace this, and `record` and `run` have to work with the same value
  // afterwards.
  let was = entry.was
  return {
    entry,
    phase: PHASES.contents,
    ...toStepPlace(context, entry),
    ...(folder.nativeFileChanges === null || metadata === undefined
      ? {}
      : { completes: [metadata] }),
    async prepare() {
      const stat = await folder.lstat(path)
      if (stat === null) throw changedMeanwhile("it was removed")
      // Moved here from another volume it is another file, with the same bytes and time.
      const isMovedHere = places.get(entry)?.inside === entry.path
      // Only these two cases accept the file as it stands now. Otherwise the earlier `was` stays
      // and is handed to `keepCopy` and `modifyFile` as the expected state.
      if (was === undefined || (isMovedHere && hasSameBytes(stat, was))) was = toSeenEntry(stat)
      if (version !== null) await versions.keepCopy(path, was, version)
    },
    // Appended bytes are described together with the old size: for 20 bytes added to a file of
    // 100, that is 100. For a whole new content it is 0.
    record: () => ({
      entry,
      ...(version === null ? {} : { previousVersion: version.name }),
      newBytes: describeNewBytes(
        readPendingBytes(entry),
        entry.appendedBytes === undefined ? 0 : was?.size
      )
    }),
    run: ({ begin }) =>
      modifyFile({
        folder,
        entry: was === undefined ? entry : { ...entry, was },
        bytes: readPendingBytes(entry),
        ...(metadata === undefined ? {} : { metadata }),
        begin
      })
  }
}

const NS_PER_MS = 1_000_000n

/**
 * Compares whole milliseconds, so a time that has lost its finer digits still matches: 5_000_400
 * and 5_000_900 ns both give 5, but 6_000_000 gives 6. An unknown time never matches.
 */
function hasSameBytes(stat: HandleStat, { size, modifiedNs }: SeenEntry): boolean {
  return (
    stat.size === size &&
    modifiedNs !== undefined &&
    stat.modifiedNs / NS_PER_MS === BigInt(modifiedNs) / NS_PER_MS
  )
}
