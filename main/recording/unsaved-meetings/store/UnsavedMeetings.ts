/*
 * Keeps meetings in a JSON file, with a snapshot in memory that is trusted as long as the file's
 * version (inode, size and time of change) stays the same. Changes copy the snapshot's map, put
 * the new map in place and write it out, either at once or as a checkpoint: a synced copy that is
 * later renamed over the file. A counter of writes lets a checkpoint notice that it has been
 * overtaken. The store also deletes folders of sound, going by the file paths that the meetings
 * name. Failures are logged and answered with a fallback value.
 */
import { randomUUID } from "node:crypto"
import { mkdirSync, readdirSync, readFileSync, renameSync, rmSync, statSync } from "node:fs"
import { open, rm } from "node:fs/promises"
import { basename, dirname, join } from "node:path"
import { setTimeout as pause } from "node:timers/promises"
import { z } from "zod"
import { syncNames, writeWholeFileSync } from "../../../base/storage/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { describeRecordingArtifactError } from "../artifact-encoder/describeRecordingArtifactError.ts"
import { listRecordingArtifactSessionFolders } from "../artifacts/folders.ts"
import { safeJSONParse } from "./safeJSONParse.ts"
import { unsavedMeetingSchema, type UnsavedMeeting } from "./unsavedMeeting.ts"

const STORE_NAME = "meetings"
const STORE_FILE_MODE = 0o600
/**
 * Also the mark by which the constructor finds copies left behind by an interrupted run. They are
 * deleted, not taken over.
 */
const CHECKPOINT_COPY = `${STORE_NAME}.json.tmp-`

const log = getLogger("recording")

interface StoreEntry {
  /** As it stands in the file. Another version of the app may understand what this one doesn't. */
  readonly value: unknown
  /**
   * Null when the schema rejects the value. Such an entry is hidden from readers but written back
   * with the rest.
   */
  readonly meeting: UnsavedMeeting | null
}

type Entries = ReadonlyMap<string, StoreEntry>

/** Which of the two ways of writing a change takes. */
export type WriteWay = "plain" | "checkpoint"

/** The meetings that the service doesn't have yet, in one file. Nothing here ever fails its caller. */
export class UnsavedMeetings {
  readonly #folder: string
  readonly #path: string
  #snapshot: { readonly entries: Entries; readonly version: string | null } | null = null
  /** Only the latest write may put its file in place. */
  #writes = 0
  /**
   * The JSON of each value by meeting id. It holds only for the very same object, so a meeting
   * must be replaced and not changed in place, or its old text is written again.
   */
  #serialized = new Map<string, { readonly value: unknown; readonly json: string }>()
  /** A file that can't be read may name sound that nobody has heard. */
  #wasDamaged = false

  constructor(folder: string) {
    this.#folder = folder
    this.#path = join(folder, `${STORE_NAME}.json`)
    // A folder that can't be made or listed doesn't stop the store from being built. Use one store
    // for a folder: a second one would delete a checkpoint copy that the first is still writing.
    try {
      mkdirSync(folder, { recursive: true, mode: 0o700 })
      for (const name of readdirSync(folder)) {
        if (name.startsWith(CHECKPOINT_COPY)) rmSync(join(folder, name), { force: true })
      }
    } catch (error) {
      log.warn("Failed to remove the interrupted writes of the unsaved meetings", {
        error: describeRecordingArtifactError(error)
      })
    }
  }

  readUnsavedMeetings(): readonly UnsavedMeeting[] {
    return this.#attempt("Failed to read the unsaved meetings", [], () =>
      [...this.#readEntries().values()].flatMap(({ meeting }) => meeting ?? [])
    )
  }

  find(id: string): UnsavedMeeting | null {
    return this.readUnsavedMeetings().find((meeting) => meeting.id === id) ?? null
  }

  saveUnsavedMeeting(meeting: UnsavedMeeting): boolean {
    return this.#attempt("Failed to save an unsaved meeting locally", false, () => {
      // Replaces a meeting with the same id. If the write fails the caller gets false, yet the
      // entry stays in the snapshot, so find still returns it and the next write takes it along.
      this.#write(new Map(this.#readEntries()).set(meeting.id, { value: meeting, meeting }))
      return true
    })
  }

  /** Changes a meeting that is there. A checkpoint holds nobody up, and gives way to later writes. */
  async changeUnsavedMeeting(
    id: string,
    change: (meeting: UnsavedMeeting) => UnsavedMeeting,
    way: WriteWay = "plain"
  ): Promise<void> {
    // Reading and changing happen without an await in between, so no other change can slip in. An
    // unknown id, an unreadable meeting or a change that throws leaves everything as it was. Only
    // a checkpoint passes its map on.
    const changed = this.#attempt("Failed to update an unsaved meeting locally", null, () => {
      const entries = this.#readEntries()
      const meeting = entries.get(id)?.meeting
      if (!meeting) return null
      const next = change(meeting)
      const changed = new Map(entries).set(id, { value: next, meeting: next })
      if (way === "plain") this.#write(changed)
      return way === "plain" ? null : changed
    })
    if (changed) await this.#writeCheckpointFile(changed)
  }

  deleteUnsavedMeeting(id: string): boolean {
    return this.#attempt("Failed to delete an unsaved meeting locally", false, () => {
      const entries = new Map(this.#readEntries())
      // An unknown id needs no write and still gives true: the meeting isn't there, which is what
      // was asked.
      if (entries.delete(id)) this.#write(entries)
      return true
    })
  }

  /** Of a meeting that the service has. What the file says of places elsewhere counts for nothing. */
  deleteRecordingArtifacts({ recordingArtifacts }: UnsavedMeeting): void {
    // "/elsewhere/s1/mic.webm" gives "s1". Only that name is compared with the session folders
    // listed under this store's folder, so the path itself is never deleted.
    const names = new Set(recordingArtifacts.map(({ filePath }) => basename(dirname(filePath))))
    this.#deleteSessionFolders((name) => names.has(name))
  }

  /** Deletes sound that belongs to no meeting any more. */
  deleteUnreferencedRecordingArtifacts(): void {
    const paths = this.#readReferencedFilePaths()
    // The paths must be read first, since that read may be what finds the damage. After damage
    // nothing is deleted here for the life of this store, because the list of needed folders may
    // be incomplete.
    if (!paths || this.#wasDamaged) return
    const needed = new Set(paths.map((path) => basename(dirname(path))))
    this.#deleteSessionFolders((name) => !needed.has(name))
  }

  #deleteSessionFolders(isGone: (name: string) => boolean): void {
    this.#attempt("Failed to delete the unreferenced recording artifacts", undefined, () => {
      for (const folder of listRecordingArtifactSessionFolders(this.#folder)) {
        if (isGone(basename(folder))) rmSync(folder, { recursive: true, force: true })
      }
    })
  }

  /** Null when that can't be told. Sound counts even where the rest of its meeting can't be read. */
  #readReferencedFilePaths(): readonly string[] | null {
    return this.#attempt("Failed to read the unsaved meetings", null, () =>
      [...this.#readEntries().values()].flatMap(({ value }) => {
        const artifacts = withArtifacts.safeParse(value).data?.recordingArtifacts ?? []
        return artifacts.map(({ filePath }) => filePath)
      })
    )
  }

  #readEntries(): Entries {
    const version = this.#readVersion()
    if (this.#snapshot) {
      if (this.#snapshot.version === version) return this.#snapshot.entries
      log.warn("The unsaved meetings file changed outside its store, so it is read again")
      // Makes a checkpoint under way outdated, so that it doesn't replace the content that came
      // from outside.
      this.#writes += 1
    }
    const entries = new Map(
      Object.entries(this.#readFile()).map(([id, value]) => {
        const meeting = unsavedMeetingSchema.safeParse(value).data ?? null
        return [id, { value: meeting ?? value, meeting }] as const
      })
    )
    // The version is read again because #readFile may have moved a damaged file away, which makes
    // it null.
    this.#snapshot = { entries, version: this.#readVersion() }
    return entries
  }

  #readFile(): Readonly<Record<string, unknown>> {
    let text: string
    try {
      text = readFileSync(this.#path, "utf8")
    } catch (error) {
      // Only a missing file means no meetings. Any other error must go up to #attempt: taken as
      // empty, the file would be overwritten by the next save.
      if ((error as NodeJS.ErrnoException).code === "ENOENT") return {}
      throw error
    }
    const content = safeJSONParse(text, storeFileSchema).data
    if (content) return content.meetings
    const aside = join(this.#folder, `${STORE_NAME}.damaged-${Date.now()}.json`)
    log.error("The unsaved meetings file can't be read, and is set aside", { aside })
    // Set before the rename, so it stands even if the rename fails.
    this.#wasDamaged = true
    renameSync(this.#path, aside)
    return {}
  }

  #write(entries: Entries): void {
    // Counted before writing, so a checkpoint still waiting for its rename gives way.
    this.#writes += 1
    // What a full disk doesn't take stays here, and goes along with the next write.
    this.#snapshot = { entries, version: this.#readVersion() }
    mkdirSync(this.#folder, { recursive: true, mode: 0o700 })
    writeWholeFileSync(this.#path, this.#serializeEntries(entries))
    // Without the new version the next read would take this store's own write for a change from
    // outside.
    this.#snapshot = { entries, version: this.#readVersion() }
  }

  async #writeCheckpointFile(entries: Entries): Promise<void> {
    this.#writes += 1
    // Say this is 7, and a plain save then makes the counter 8: the checkpoint drops its copy.
    // Nothing is lost, as the save started from a snapshot that already held the checkpoint's
    // entries.
    const number = this.#writes
    // Whoever reads meanwhile has what is on its way already.
    this.#snapshot = { entries, version: this.#snapshot?.version ?? null }
    const copy = join(this.#folder, `${CHECKPOINT_COPY}${randomUUID()}`)
    try {
      mkdirSync(this.#folder, { recursive: true, mode: 0o700 })
      const file = await open(copy, "w", STORE_FILE_MODE)
      try {
        await file.writeFile(this.#serializeEntries(entries))
        // The content has to reach the disk before the rename, or a crash could leave the real
        // name on an incomplete file.
        await file.sync()
      } finally {
        await file.close()
      }
      if (await this.#replaceWithCheckpoint(copy, number)) {
        await syncNames(this.#folder)
        return
      }
    } catch (error) {
      log.warn("Failed to checkpoint an unsaved meeting locally", {
        error: describeRecordingArtifactError(error)
      })
    }
    // Reached when the checkpoint was overtaken or failed. After a rename that worked there is no
    // copy left, and force makes that no error.
    await rm(copy, { force: true }).catch(() => {})
  }

  /** False when a later write has been faster. */
  async #replaceWithCheckpoint(copy: string, number: number): Promise<boolean> {
    for (let attempt = 1; ; attempt++) {
      // Checked again after every pause, and with no await before the rename, so no write of this
      // store can come in between.
      if (number !== this.#writes || this.#readVersion() !== this.#snapshot?.version) return false
      try {
        renameSync(copy, this.#path)
        this.#snapshot = { ...this.#snapshot, version: this.#readVersion() }
        return true
      } catch (error) {
        const { code = "" } = error as NodeJS.ErrnoException
        // These codes can pass, for instance while another program on Windows holds the file open.
        // Five attempts with pauses of 50, 100, 150 and 200 ms wait half a second in all; then the
        // error is thrown.
        if (attempt === 5 || !["EACCES", "EBUSY", "EPERM"].includes(code)) throw error
        await pause(attempt * 50)
      }
    }
  }

  /** Long transcripts of other meetings are not written out again. */
  #serializeEntries(entries: Entries): string {
    const serialized = new Map<string, { readonly value: unknown; readonly json: string }>()
    for (const [id, { value }] of entries) {
      const known = this.#serialized.get(id)
      // Copied maps keep the same value objects, so changing one meeting out of ten turns only
      // that one into JSON anew. Building a fresh map lets deleted ids drop out.
      serialized.set(
        id,
        known && known.value === value ? known : { value, json: JSON.stringify(value) }
      )
    }
    this.#serialized = serialized
    const meetings = Array.from(serialized, ([id, { json }]) => `${JSON.stringify(id)}:${json}`)
    return `{"meetings":{${meetings.join(",")}}}`
  }

  #readVersion(): string | null {
    // Null stands for no file, which is a version like any other: a file that appears later counts
    // as a change.
    const status = statSync(this.#path, { throwIfNoEntry: false })
    return status ? `${status.ino} ${status.size} ${status.mtimeMs}` : null
  }

  /**
   * Only for work that is synchronous: the rejection of a returned promise would get past this
   * catch, which is why the checkpoint has its own.
   */
  #attempt<Result>(failure: string, otherwise: Result, act: () => Result): Result {
    try {
      return act()
    } catch (error) {
      log.warn(failure, { error: describeRecordingArtifactError(error) })
      return otherwise
    }
  }
}

const withArtifacts = z.object({ recordingArtifacts: z.array(z.object({ filePath: z.string() })) })

/**
 * Values stay unknown here, so one odd meeting doesn't make the whole file count as damaged. A
 * file without "meetings" is read as empty.
 */
const storeFileSchema = z.object({ meetings: z.record(z.string(), z.unknown()).default({}) })
