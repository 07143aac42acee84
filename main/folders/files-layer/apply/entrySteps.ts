/*
 * Builds the steps that tighten, remove or trash entries, make folders, and set rights and times.
 * Where the old state matters, `look` or `prepare` reads it into a closure variable, `record` puts
 * it into the journal, and only then does `run` change the disk. A new folder is dealt with twice:
 * `folderStep` leaves its journal handle in `madeFolders`, and `lastFolderStep` finishes it after
 * the last rights and times. `metadataStep` relies on `written`, which the content steps fill, to
 * recognise a file.
 */
import type { ChangeSetEntry, ChangeSetEntryOf } from "#shared/desktop/files-layer/ChangeSet.ts"
import { type EntryState, readEntryState } from "../../apply-records/index.ts"
import {
  type DiskFolder,
  type HandleStat,
  isAsSeen,
  kindOf,
  PERMISSION_BITS,
  toSeenEntry
} from "../../disk-access/index.ts"
import { toFolderPath } from "../../mount-paths/index.ts"
import { type ApplyContext, toStepPlace, type Version } from "./ApplyContext.ts"
import { type ApplyStep, PHASES } from "./ApplyStep.ts"
import { changedMeanwhile } from "./changedMeanwhile.ts"
import { setMetadata } from "./copyOnDisk.ts"
import { createFolder } from "./createOnDisk.ts"
import { readLostRights, tightenFolder } from "./folderModes.ts"
import { type RemovalEntry, removeEntry, trashEntry } from "./removeEntry.ts"
import { replaceByOwnFile } from "./writeInto.ts"

type MetadataEntry = ChangeSetEntryOf<"metadata_changed">

/** The entry comes by its path from before the apply. */
export function tighteningStep(context: ApplyContext, entry: MetadataEntry): ApplyStep {
  const { folder, paths } = context
  let state: EntryState | null = null
  return {
    entry,
    phase: PHASES.tightening,
    changes: entry.path,
    async prepare() {
      // Mapped now and not when the step is built, since steps that ran before may have moved a
      // folder above. Once `a` has gone to `b`, `a/x` is read at `b/x`.
      state = await readState(folder, paths.map(entry.path))
    },
    record() {
      // When no rights are lost there is nothing to take back, and the null record keeps the step
      // out of the journal.
      const isTightened =
        state !== null && entry.mode !== undefined && readLostRights(state.mode, entry.mode) !== 0
      return isTightened ? toStateRecord(paths.place(entry), state) : null
    },
    async run({ begin }) {
      await tightenFolder({ folder, entry: paths.place(entry), begin })
    }
  }
}

export function removalStep(context: ApplyContext, entry: RemovalEntry): ApplyStep {
  const { folder, places, versions } = context
  const { before } = places.get(entry) ?? {}
  const isFile = entry.type === "file_deleted"
  let state: EntryState | null = null
  let version: Version | null = null
  // Gives a hook and reads nothing yet. As `look` it runs before any step has changed the disk, so
  // a folder is read at its path from before the apply. As `prepare` it runs right before its own
  // group, so the entry is read at its present path.
  const readStateAt = (path: string) => async () => {
    state = await readState(folder, path)
  }
  return {
    entry,
    phase: PHASES.removals,
    ...toStepPlace(context, entry),
    ...(before === undefined ? {} : { movesAway: before }),
    // A folder's time changes with the first entry that leaves it.
    ...(entry.type === "folder_removed" ? { look: readStateAt(before ?? entry.path) } : {}),
    ...(entry.type === "entry_removed" ? { prepare: readStateAt(entry.path) } : {}),
    record() {
      // `record` is called in the order of the steps and before `run`, which needs the version in
      // `takeFile`. No state is read for a deleted file, so the null spread below adds nothing to
      // its record.
      if (isFile) version = versions.next()
      return { entry, ...(version === null ? {} : { previousVersion: version.name }), ...state }
    },
    run: ({ begin }) =>
      removeEntry({
        folder,
        entry,
        begin,
        // Without an earlier sighting in the entry, the stat that `removeEntry` hands over serves
        // as the expected state.
        takeFile: (stat) =>
          versions.takeAway(toFolderPath(entry.path), entry.was ?? toSeenEntry(stat), version)
      })
  }
}

export function trashStep(context: ApplyContext, entry: ChangeSetEntryOf<"trashed">): ApplyStep {
  const { folder, places, moveToTrash } = context
  const { before } = places.get(entry) ?? {}
  return {
    entry,
    phase: PHASES.removals,
    ...toStepPlace(context, entry),
    ...(before === undefined ? {} : { movesAway: before }),
    record: () => ({ entry }),
    async run({ begin, withdraw }) {
      // Announced first, because a move to the Trash can fail for the caller and still take
      // effect.
      begin()
      try {
        await trashEntry({ folder, entry, ...(moveToTrash === undefined ? {} : { moveToTrash }) })
      } catch (error) {
        // It may have arrived after all, when nobody waited for it any longer.
        if ((await folder.lstat(toFolderPath(entry.path))) !== null) withdraw()
        // The step fails either way. If the place is empty, the record stays, so that the removal
        // is not forgotten.
        throw error
      }
    }
  }
}

export function folderStep(
  context: ApplyContext,
  entry: ChangeSetEntryOf<"folder_created">
): ApplyStep {
  const { folder, madeFolders } = context
  return {
    entry,
    phase: PHASES.folders,
    ...toStepPlace(context, entry),
    landsAt: entry.path,
    record: () => ({ entry }),
    async run(journaled) {
      journaled.begin()
      // A folder that was already there is not this apply's to take back. For a new one the handle
      // is kept under the entry object, and `lastFolderStep` finds it only by that same object.
      if ((await createFolder({ folder, entry })) === "found") journaled.withdraw()
      else madeFolders.set(entry, journaled)
    }
  }
}

/** For anything but a folder. */
export function metadataStep(
  context: ApplyContext,
  entry: MetadataEntry,
  /** Gives the same file its bytes, and so the wrong time. */
  contentStepOfFile: ApplyStep | undefined
): ApplyStep {
  const { folder, written } = context
  const path = toFolderPath(entry.path)
  let state: EntryState | null = null
  return {
    entry,
    phase: PHASES.metadata,
    ...toStepPlace(context, entry),
    ...(contentStepOfFile === undefined ? {} : { follows: [contentStepOfFile] }),
    async prepare() {
      state = await readState(folder, entry.path)
    },
    record: () => toStateRecord(entry, state),
    async run({ begin }) {
      const stat = await folder.lstat(path)
      if (stat === null) throw changedMeanwhile("it was removed")
      // A file that was saved again after this apply wrote it no longer matches the stat in
      // `written`, and is left as it is. Where no stat was stored, the check of the kind has to
      // do.
      const ours = written.get(entry.path)
      const isOurs = ours === undefined || isAsSeen(stat, toSeenEntry(ours))
      if (kindOf(stat) !== entry.kind || !isOurs) throw changedMeanwhile("it was replaced")
      begin()
      // Hard links share one set of rights and times. A file with two names therefore gets a file
      // of its own under this one before they change.
      if (stat.linkCount > 1 && stat.isFile) await setOwnMetadata(folder, path, stat, entry)
      else await setMetadata(folder, path, entry)
    }
  }
}

/** The last rights and times of a folder, whose entry says where it stands in the end. */
export function lastFolderStep(
  { folder, madeFolders }: ApplyContext,
  { entry, run }: { readonly entry: ChangeSetEntry; readonly run: () => Promise<void> }
): ApplyStep {
  let state: EntryState | null = null
  // This step has no record of its own, since `folderStep` has journaled the creation. Its handle
  // is finished again here, after the last change to the folder. A folder that was merely found
  // has no handle, and nothing is finished.
  if (entry.type === "folder_created") {
    return {
      entry,
      phase: PHASES.metadata,
      async run() {
        await run()
        await madeFolders.get(entry)?.finish()
      }
    }
  }
  return {
    entry,
    phase: PHASES.metadata,
    async prepare() {
      state = await readState(folder, entry.path)
    },
    record: () => toStateRecord(entry, state),
    async run({ begin }) {
      // The `run` that is handed in takes no `begin`, so the change has to be announced here.
      begin()
      await run()
    }
  }
}

/** Null when nothing stands there. */
async function readState(folder: DiskFolder, mountPath: string): Promise<EntryState | null> {
  const path = toFolderPath(mountPath)
  const stat = await folder.lstat(path)
  return stat === null ? null : readEntryState({ diskPath: folder.toDisk(path), stat })
}

/**
 * Without an old state there are no rights or times to go back to, and null leaves the step
 * unjournaled.
 */
function toStateRecord(entry: ChangeSetEntry, state: EntryState | null) {
  return state === null ? null : { entry, mode: state.mode, times: state.times }
}

/** The other names of a file keep their rights and times. */
async function setOwnMetadata(
  folder: DiskFolder,
  path: string,
  stat: HandleStat,
  { mode = stat.mode & PERMISSION_BITS, times = stat.times }: MetadataEntry
): Promise<void> {
  // The replacement is another file, so what the entry leaves open comes from `stat`: with only
  // times given, the old permission bits are set on it too.
  await replaceByOwnFile({
    folder,
    path,
    seen: toSeenEntry(stat),
    async fill(own) {
      // The bytes come first, as writing them later would change the modification time again.
      await folder.copyFile(path, own)
      await setMetadata(folder, own, { mode, times })
    }
  })
}
