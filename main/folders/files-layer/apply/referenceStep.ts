/*
 * Turns a move or copy entry of a change set into steps for an apply, either one direct step or
 * two that pass through a temporary name. Each step's functions share one closure: prepare picks
 * the temporary name or keeps the file about to be overwritten, record settles the real source and
 * target, and run changes the disk with them. So record has to come before run. The two halves of
 * a staged entry meet through the context, which holds the temporary name and the paths that moves
 * have changed.
 */
import { posix } from "node:path"
import type { ChangeSetEntryOf, SeenEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import {
  type HandleStat,
  type NativeFileCopy,
  PERMISSION_BITS,
  toSeenEntry
} from "../../disk-access/index.ts"
import { toFolderPath } from "../../mount-paths/index.ts"
import { type ApplyContext, toStepPlace } from "./ApplyContext.ts"
import { type ApplyStep, PHASES } from "./ApplyStep.ts"
import { changedMeanwhile } from "./changedMeanwhile.ts"
import { copyIntoFile, copyOnDisk, finishCopy } from "./copyOnDisk.ts"
import { moveOnDisk } from "./moveOnDisk.ts"
import { pickTemporaryName } from "./pickTemporaryName.ts"

export type ReferenceEntry = ChangeSetEntryOf<"moved" | "copied">

/** A move or a copy. */
export function referenceStep(context: ApplyContext, entry: ReferenceEntry): ApplyStep {
  return {
    ...carry(context, entry, "whole"),
    ...leavingOf(entry),
    ...toStepPlace(context, entry),
    landsAt: entry.path,
    ...completedBy(context, entry)
  }
}

/** The same in two steps, for an entry whose place is taken until it has left its own. */
export function stageReference(
  context: ApplyContext,
  step: ApplyStep,
  /** Holds the temporary name, and stays where it is. */
  inFolder: string
): readonly ApplyStep[] {
  // The cast holds only for a step that was made from a move or a copy, which is up to the caller.
  const entry = step.entry as ReferenceEntry
  const { folder, makeToken, staged } = context
  const away: ApplyStep = {
    ...carry(context, entry, "away"),
    ...leavingOf(entry),
    // Has to be done before either step's record, which reads the name from staged. Without it
    // both would fall back to the final path, the very place that is still taken.
    async prepare() {
      const name = posix.basename(entry.path)
      staged.set(entry, await pickTemporaryName({ folder, inFolder, name, makeToken }))
    },
    changes: inFolder,
    stagedIn: [inFolder]
  }
  // Even a copy comes home by a move, since its bytes already lie under the temporary name. It
  // follows the first step, which puts them there.
  const home: ApplyStep = {
    ...carry(context, entry, "home"),
    ...toStepPlace(context, entry),
    landsAt: entry.path,
    ...completedBy(context, entry),
    follows: [away],
    stagedIn: [inFolder]
  }
  return [away, home]
}

/** What a machine has to know that copies by handle. */
async function nativeFileCopy(
  { folder, fileMetadata, readPendingBytes }: ApplyContext,
  entry: ChangeSetEntryOf<"copied">,
  from: string,
  to: string,
  replaces: boolean
): Promise<NativeFileCopy> {
  const finalPath = toFolderPath(entry.path)
  const own = fileMetadata.get(entry.path)
  // Metadata meant for the final path wins over what the entry carries, and the replaced file is
  // looked at only when neither gives a mode. With 0o600 in the metadata and 0o644 in the entry,
  // the copy gets 0o600.
  const mode = own?.mode ?? entry.mode ?? (await readReplacedMode(folder, entry))
  const times = own?.times ?? entry.times
  return {
    from: toFolderPath(from),
    to: toFolderPath(to),
    finalPath,
    replaces,
    appended: entry.appendedBytes === undefined ? null : readPendingBytes(entry),
    metadata: {
      ...(mode === undefined ? {} : { mode }),
      ...(times === undefined ? {} : { times })
    }
  }
}

function leavingOf(entry: ReferenceEntry): Pick<ApplyStep, "reads" | "movesAway"> {
  // Both kinds read their source, but only a move gives up the place it came from.
  return entry.type === "moved"
    ? { reads: entry.from, movesAway: entry.from }
    : { reads: entry.from }
}

function completedBy(
  { folder, fileMetadata }: ApplyContext,
  entry: ReferenceEntry
): Pick<ApplyStep, "completes"> {
  const metadata = fileMetadata.get(entry.path)
  // A native copy takes mode and times along in its request, so the metadata entry for this path
  // is done with the same step. In all other cases the step claims nothing.
  const isNativeCopy =
    folder.nativeFileChanges !== null && entry.type === "copied" && entry.kind === "file"
  return isNativeCopy && metadata !== undefined ? { completes: [metadata] } : {}
}

/** The whole way, or the first or the second part of it, with a temporary name in between. */
function carry(
  context: ApplyContext,
  entry: ReferenceEntry,
  part: "whole" | "away" | "home"
): Pick<ApplyStep, "entry" | "phase" | "prepare" | "record" | "run"> {
  const { folder, paths, versions, staged, signal } = context
  const isMove = entry.type === "moved" || part === "home"
  // The first part lands on a temporary name, so only a part that reaches the final path can cover
  // a file and use up a version name.
  const coversFile = part !== "away" && isOverFile(context, entry)
  const target = toFolderPath(entry.path)
  const version = coversFile ? versions.next() : null
  // Provisional until record runs, which replaces both with the paths that hold at that point of
  // the apply.
  let from = entry.from
  let to = entry.path
  let replaced: SeenEntry | null = null

  /** A copy is written into the file that it replaces, so that file has to be kept before. */
  async function keepReplaced() {
    const stat = await folder.lstat(target)
    if (stat === null) throw changedMeanwhile("it was removed")
    replaced = entry.replaced ?? toSeenEntry(stat)
    if (version !== null) await versions.keepCopy(target, replaced, version)
  }
  const isKept = coversFile && !isMove
  // Keeping ahead is left out for an entry whose place has an `inside`; copy then keeps the file
  // itself, right before it writes.
  const canKeepAhead = isKept && context.places.get(entry)?.inside === undefined

  return {
    entry,
    phase: PHASES.references,
    ...(canKeepAhead ? { prepare: keepReplaced } : {}),
    record() {
      const temporary = staged.get(entry) ?? entry.path
      // The second part starts from the temporary name. Any other source is looked up in paths, as
      // a move recorded earlier may have carried it elsewhere.
      from = part === "home" ? temporary : paths.map(entry.from)
      to = part === "away" ? temporary : entry.path
      // A staged move is told in two legs, source to temporary and temporary to target, so that
      // paths also holds between the steps. A copy records nothing, as its source stays.
      if (entry.type === "moved") paths.record(part === "home" ? temporary : entry.from, to)
      return {
        entry: { ...entry, from },
        ...(part === "away" ? { temporary } : {}),
        ...(version === null ? {} : { previousVersion: version.name })
      }
    },
    async run({ begin }) {
      // The second part of a staged copy counts as a move, so it passes by here and goes on to
      // moveOnDisk.
      if (entry.type === "copied" && !isMove) {
        return copy(entry, begin)
      }
      await moveOnDisk({
        folder,
        from,
        to,
        kind: entry.kind,
        replaces: coversFile,
        begin,
        takeTarget: (stat) =>
          versions.takeAway(target, entry.replaced ?? toSeenEntry(stat), version)
      })
      return undefined
    }
  }

  async function copy(
    entry: ChangeSetEntryOf<"copied">,
    begin: () => void
  ): Promise<HandleStat | undefined> {
    const { kind } = entry
    if (folder.nativeFileChanges !== null && kind === "file") {
      const request = await nativeFileCopy(context, entry, from, to, coversFile)
      // Building the request may still read the disk, so it comes first and begin stands right
      // before the change.
      begin()
      await folder.nativeFileChanges.copyFile(request)
      return undefined
    }
    if (isKept && !canKeepAhead) await keepReplaced()
    // The first part of a staged copy makes a new file away from the one it will replace, so it
    // has to borrow that file's mode while it still stands at the final path.
    const mode = entry.mode ?? (part === "away" ? await readReplacedMode(folder, entry) : undefined)
    let left: HandleStat | undefined
    if (replaced === null) await copyOnDisk({ folder, from, to, kind, begin, signal })
    else left = await copyIntoFile({ folder, from, to, seen: replaced, begin })
    const isChangedSince = await finishCopy({
      folder,
      entry,
      to,
      appended: entry.appendedBytes === undefined ? null : context.readPendingBytes(entry),
      ...(mode === undefined ? {} : { mode })
    })
    // A stat taken before finishCopy changed the file again would be out of date, so none is given
    // then.
    return isChangedSince ? undefined : left
  }
}

/** What else has to make room, such as a folder, has removals of its own. */
function isOverFile({ places, emptied }: ApplyContext, entry: ReferenceEntry): boolean {
  const { before } = places.get(entry) ?? {}
  // Without a `before` there is nothing to keep a version of, and one listed in emptied is left to
  // other steps.
  return entry.replaces && entry.kind !== "folder" && before !== undefined && !emptied.has(before)
}

async function readReplacedMode(
  folder: ApplyContext["folder"],
  entry: ReferenceEntry
): Promise<number | undefined> {
  const stat = entry.replaces ? await folder.lstat(toFolderPath(entry.path)) : null
  // Undefined when nothing is replaced or no regular file stands there, and the callers then leave
  // the mode out.
  return stat?.isFile === true ? stat.mode & PERMISSION_BITS : undefined
}
