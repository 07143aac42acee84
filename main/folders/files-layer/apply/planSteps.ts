/*
 * Turns a change set into the steps that apply it, in the order in which they can run. The entries
 * are grouped by type and made into steps around one shared context, which knows where each entry
 * stood before and which paths get empty. `orderSteps` then sorts them, and comes back to the
 * context when a step has to go through a temporary name. The final modes of folders are kept
 * apart and listed only after the other steps have run.
 */
import { posix } from "node:path"
import type {
  ChangeSet,
  ChangeSetEntry,
  ChangeSetEntryOf
} from "#shared/desktop/files-layer/ChangeSet.ts"
import { traitsOf } from "#shared/desktop/files-layer/changeSetEntryTraits.ts"
import type { DiskFolder } from "../../disk-access/index.ts"
import { type ApplyContext, createPreviousVersions, type PreviousVersions } from "./ApplyContext.ts"
import type { ApplyStep } from "./ApplyStep.ts"
import { contentStep } from "./contentStep.ts"
import type { PathMap } from "./createPathMap.ts"
import {
  folderStep,
  lastFolderStep,
  metadataStep,
  removalStep,
  tighteningStep,
  trashStep
} from "./entrySteps.ts"
import { listFolderModes } from "./folderModes.ts"
import { locateEntries } from "./locateEntries.ts"
import { orderSteps } from "./orderSteps.ts"
import { referenceStep, stageReference } from "./referenceStep.ts"
import { orderRemovals } from "./removeEntry.ts"
import { upwards } from "./upwards.ts"

export interface ApplyPlan {
  /** In the order in which they run. */
  readonly steps: readonly ApplyStep[]
  /** The last rights and times of folders, to be asked for when all else is done. */
  readonly listLastSteps: () => readonly ApplyStep[]
}

interface PlanInputs {
  readonly changeSet: ChangeSet
  readonly folder: DiskFolder
  /**
   * `listStagingFolders` plans with one that gives no bytes, so the staging folders must not
   * depend on what it returns.
   */
  readonly readPendingBytes: (entry: ChangeSetEntry) => Uint8Array
  readonly makeToken: () => string
  /** Filled with the temporary names that entries go through. */
  readonly staged: Map<ChangeSetEntry, string>
  readonly paths: PathMap
  readonly signal: AbortSignal
  readonly versions?: PreviousVersions
  readonly moveToTrash?: (path: string) => Promise<void>
}

/** Plans without a look at the disk. */
export function planSteps(inputs: PlanInputs): ApplyPlan {
  const entries = groupByType(inputs.changeSet)
  const metadata = entries.metadata_changed
  const context = createApplyContext(inputs, metadata)
  const { places, emptied } = context
  // With a folder moved from /a to /b, a change to /b/x is turned into one to /a/x. An entry in a
  // new folder has no place from before and keeps its path. These are new objects, so `places`
  // can't be asked about them again.
  const folderChanges = metadata.flatMap((entry) => {
    const { before = entry.path } = places.get(entry) ?? {}
    return entry.kind === "folder" ? [{ ...entry, path: before }] : []
  })

  const references = [...entries.moved, ...entries.copied].map((entry) =>
    referenceStep(context, entry)
  )
  const contents = [...entries.file_created, ...entries.file_modified].map((entry) =>
    contentStep(context, entry)
  )
  // Metadata entries that another step carries out along with its own work. They are left out
  // below by identity, or they would be applied twice.
  const completed = new Set(
    [...references, ...contents].flatMap(({ completes }) => completes ?? [])
  )
  const contentSteps = new Map(contents.map((step) => [step.entry.path, step]))
  // The order of this list is not the one in which the steps run: phases and the waits between
  // steps decide that.
  const steps = orderSteps({
    steps: [
      ...folderChanges.map((entry) => tighteningStep(context, entry)),
      ...references,
      ...entries.trashed.map((entry) => trashStep(context, entry)),
      ...orderRemovals([
        ...entries.file_deleted,
        ...entries.entry_removed,
        ...entries.folder_removed
      ]).map((entry) => removalStep(context, entry)),
      ...entries.folder_created.map((entry) => folderStep(context, entry)),
      ...contents,
      ...metadata
        .filter((entry) => entry.kind !== "folder" && !completed.has(entry))
        .map((entry) => metadataStep(context, entry, contentSteps.get(entry.path)))
    ],
    // Only steps with `reads` are ever staged, so the fallback is there for the type.
    stage: (step) => stageReference(context, step, findSteadyFolder(step.reads ?? "", emptied))
  })
  return {
    steps,
    // A function, because `paths.place` is asked as soon as the list is made: it has to know by
    // then where the steps have moved the folders.
    listLastSteps: () =>
      listFolderModes(context, folderChanges).map((last) => lastFolderStep(context, last))
  }
}

function createApplyContext(
  { versions, ...inputs }: PlanInputs,
  metadata: readonly ChangeSetEntryOf<"metadata_changed">[]
): ApplyContext {
  const { changeSet, folder } = inputs
  const places = locateEntries(changeSet)
  const emptied = new Set<string>()
  // Collects paths from before the apply. With /a moved to /b and /b/x removed, these are /a and
  // /a/x. A removal without a place from before adds nothing.
  for (const entry of changeSet.entries) {
    const path = entry.type === "moved" ? entry.from : places.get(entry)?.before
    const isEmptied = entry.type === "moved" || traitsOf(entry).isRemoval
    if (path !== undefined && isEmptied) emptied.add(path)
  }
  return {
    ...inputs,
    versions: versions ?? createPreviousVersions(folder, null),
    places,
    emptied,
    fileMetadata: new Map(
      metadata.filter(({ kind }) => kind === "file").map((entry) => [entry.path, entry])
    ),
    madeFolders: new Map(),
    written: new Map()
  }
}

/** The nearest folder above that neither moves nor goes: a name in there means the same all the time. */
function findSteadyFolder(path: string, emptied: ReadonlySet<string>): string {
  // `upwards` starts at the path itself, so the last match is the topmost. If /a/b and /a/b/c both
  // go, a file in /a/b/c gets /a; the nearest match would give /a/b, which goes as well.
  const highest = [...upwards(path)].findLast((above) => emptied.has(above))
  return posix.dirname(highest ?? path)
}

/**
 * A new entry type doesn't compile until `groupByType` has a list for it, but nothing forces
 * `planSteps` to make steps from that list.
 */
type EntriesByType = { readonly [Type in ChangeSetEntry["type"]]: ChangeSetEntryOf<Type>[] }

function groupByType({ entries }: ChangeSet): EntriesByType {
  const groups: EntriesByType = {
    file_created: [],
    file_modified: [],
    file_deleted: [],
    folder_created: [],
    folder_removed: [],
    entry_removed: [],
    moved: [],
    copied: [],
    metadata_changed: [],
    trashed: []
  }
  // The type picks its own list, which the compiler can't follow.
  for (const entry of entries) (groups[entry.type] as ChangeSetEntry[]).push(entry)
  return groups
}
