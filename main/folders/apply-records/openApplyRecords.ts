import { Schema } from "effect"
import { randomBytes } from "node:crypto"
import { mkdir, readFile, realpath } from "node:fs/promises"
import { join, posix } from "node:path"
import { APPLY_RECORD_NAMES } from "#shared/desktop/files-layer/ApplyRecords.ts"
import { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import { writeWholeFile } from "../../base/storage/index.ts"
import { type HandleStat, inBatches, readErrorCode } from "../disk-access/index.ts"
import { toDiskPath } from "../mount-paths/index.ts"
import { type ApplyJournal, createApplyJournal } from "./createApplyJournal.ts"
import { syncEntry } from "./keepPreviousVersion.ts"
import { openLandingNotes } from "./landingNotes.ts"
import { readLandings } from "./readLandings.ts"
import { createStandings, type Standings } from "./standings.ts"

/** What an apply writes while it is under way. */
export interface ApplyRecords {
  readonly journal: ApplyJournal<JournaledStep>
  /** The folder of the kept files. */
  readonly previousVersions: string
  /** A name for the next kept file, and its path. */
  readonly newVersion: () => { readonly name: string; readonly path: string }
  /** Syncs all that has landed. Nobody may hear of the apply before. */
  readonly settle: () => Promise<void>
  readonly close: () => void
}

/** A step whose record is on disk. */
export interface JournaledStep {
  /** Right before the first change: what somebody saves until here is no part of the step. */
  readonly begin: () => void
  /** The step could not be done, and the disk is as it was. */
  readonly withdraw: () => void
  /**
   * The step is done. What it has left there is how an undo has to find it; who has written a file tells how, as
   * somebody may save it at this very moment.
   */
  readonly finish: (left?: HandleStat) => Promise<void>
}

/** Often enough that hardly anybody can save a file between the last one and the end of the process. */
const LIFE_SIGN_MS = 250

/** It begins with the time, by which the undo folder is read. */
export function toApplyRecordsName(preparedAt: number): string {
  return `${preparedAt}-${randomBytes(8).toString("hex")}`
}

export async function openApplyRecords(
  recordsFolder: string,
  mountedRoot: MountedRoot
): Promise<ApplyRecords> {
  await mkdir(join(recordsFolder, APPLY_RECORD_NAMES.previousVersions), {
    recursive: true,
    mode: 0o700
  })
  // The disk is only reached by real paths, and the app's own folder may lie behind a link.
  const folder = await realpath(recordsFolder)
  await writeWholeFile(join(folder, APPLY_RECORD_NAMES.mount), JSON.stringify(mountedRoot))

  const previousVersions = join(folder, APPLY_RECORD_NAMES.previousVersions)
  const journal = createApplyJournal(join(folder, APPLY_RECORD_NAMES.journal))
  const notes = openLandingNotes(folder)
  const standings = createStandings()
  const temporaries = new Set<string>()
  let versionCount = 0
  notes.live()
  const lifeSigns = setInterval(() => {
    try {
      notes.live()
    } catch {
      // The next one may find room.
    }
  }, LIFE_SIGN_MS)

  return {
    previousVersions,
    newVersion() {
      const name = String(++versionCount)
      return { name, path: join(previousVersions, name) }
    },
    journal: {
      async append(record) {
        const index = await journal.append(record)
        if (record.temporary !== undefined) temporaries.add(record.temporary)
        return {
          begin: () => notes.begin(index),
          withdraw: () => notes.withdraw(index),
          async finish(left) {
            const isFromTemporary = "from" in record.entry && temporaries.has(record.entry.from)
            const landings = await readLandings({ record, isFromTemporary, mountedRoot, left })
            for (const landing of landings) standings.land(landing)
            notes.land(landings, index)
          }
        }
      }
    },
    async settle() {
      // Nothing changes any more, and the seal is for notes that stay as they are.
      clearInterval(lifeSigns)
      await syncLanded(standings, mountedRoot)
      await notes.seal()
      await notes.sync()
    },
    close() {
      clearInterval(lifeSigns)
      notes.close()
    }
  }
}

/** Where the changes of an apply belong. Null when it was cut off before it could change anything. */
export async function readMountedRoot(recordsFolder: string): Promise<MountedRoot | null> {
  for (const name of [APPLY_RECORD_NAMES.mount, APPLY_RECORD_NAMES.landedMount]) {
    try {
      return decodeMountedRoot(await readFile(join(recordsFolder, name), "utf8"))
    } catch (error) {
      if (readErrorCode(error) !== "ENOENT") throw error
    }
  }
  return null
}

const decodeMountedRoot = Schema.decodeUnknownSync(Schema.fromJsonString(MountedRoot))

/** The bytes of new and changed files, and the names in each folder that has gained or lost one. */
async function syncLanded(standings: Standings, mountedRoot: MountedRoot): Promise<void> {
  const files = standings.all().flatMap(({ path, entry }) => (entry?.kind === "file" ? path : []))
  await syncEntries(files.flatMap((path) => toDiskPath(path, mountedRoot) ?? []))
  await syncFolders(standings, mountedRoot)
}

/** The names alone. */
export async function syncFolders(standings: Standings, mountedRoot: MountedRoot): Promise<void> {
  const paths = new Set<string>()
  for (const { path, entry } of standings.all()) {
    if (entry?.kind === "folder") paths.add(path)
    paths.add(posix.dirname(path))
  }
  await syncEntries([...paths].flatMap((path) => toDiskPath(path, mountedRoot) ?? []))
}

export async function syncEntries(diskPaths: readonly string[]): Promise<void> {
  for (const some of inBatches(diskPaths)) await Promise.all(some.map(syncStanding))
}

async function syncStanding(diskPath: string): Promise<void> {
  try {
    await syncEntry(diskPath)
  } catch (error) {
    if (!NEEDS_NO_SYNC.has(readErrorCode(error) ?? "")) throw error
  }
}

/** It has gone since, or nobody may open it. */
const NEEDS_NO_SYNC = new Set(["ENOENT", "ENOTDIR", "ELOOP", "EACCES"])
