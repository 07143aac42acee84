/*
 * Keeps an account's dictations as an index file plus one sound file for each entry. A dictation
 * goes through begin, append and end; afterwards resume reads its sound for a transcription, and
 * keepText swaps the sound for the text. The entries in memory lead: each change replaces the
 * array, tells the listener and then writes the index. At the start, index and sound files are
 * reconciled, so that what was interrupted between two writes is completed or recovered.
 */
import { mkdirSync, readdirSync, readFileSync, renameSync, statSync } from "node:fs"
import { readFile, rm } from "node:fs/promises"
import { join } from "node:path"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { writeWholeFile } from "../../../base/storage/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { type DictationEntry, dictationEntrySchema } from "./DictationEntry.ts"
import { GrowingClip } from "./GrowingClip.ts"
import { pruneEntries } from "./pruneEntries.ts"

const CLIP_ENDING = ".webm"
const PRUNING_INTERVAL_MS = 60 * 60 * 1000

const log = getLogger("dictation")

export interface DictatedClip {
  readonly bytes: Uint8Array
  readonly durationMs: number
}

/**
 * Tells a clip that is absent or empty (audio_missing) from one that exists but couldn't be read
 * (unreadable, with the error as its cause).
 */
export class RetryUnavailable extends Error {
  readonly reason: "audio_missing" | "unreadable"

  constructor(reason: RetryUnavailable["reason"], cause?: unknown) {
    super(`The clip is not there: ${reason}`, { cause })
    this.reason = reason
  }
}

/**
 * What one account has dictated, the latest first. The sound is on the disk while people speak, and stays there until
 * it is a text: whatever a crash leaves is in the history at the next start.
 */
export class DictationHistory {
  readonly #folder: string
  readonly #tellChange: () => void
  readonly #pruning: NodeJS.Timeout
  /**
   * Replaced, never changed in place, so an array that was read earlier stays as it was.
   */
  #entries: readonly DictationEntry[]
  /** Somebody still speaks: nobody can do anything with these yet. */
  readonly #underWay = new Set<string>()
  /** Of this run, until they are on the disk as a whole. */
  readonly #clips = new Map<string, GrowingClip>()

  constructor(folder: string, tellChange: () => void) {
    this.#folder = folder
    this.#tellChange = tellChange
    // Must come before #restore, which lists the folder and would throw if it weren't there. The
    // mode keeps other users of the computer out where the platform honours it.
    mkdirSync(folder, { recursive: true, mode: 0o700 })
    this.#entries = this.#restore()
    this.#prune()
    // Unreferenced, so that the timer alone doesn't keep the process running.
    this.#pruning = setInterval(() => this.#prune(), PRUNING_INTERVAL_MS).unref()
  }

  getUnsafe(): readonly DictationEntry[] {
    return this.#entries.filter(({ id }) => !this.#underWay.has(id))
  }

  begin(id: string): void {
    this.#underWay.add(id)
    this.#clips.set(id, new GrowingClip(this.#clipPath(id)))
    const entry = { id, createdAtMs: Date.now(), durationMs: null, text: null }
    // Put in front to keep the latest first without sorting.
    this.#entries = [entry, ...this.#entries]
    void this.#save()
  }

  /** Settles when the disk has the piece. What nobody waits for any more goes nowhere. */
  async append(id: string, index: number, bytes: Uint8Array): Promise<void> {
    if (this.#underWay.has(id)) await this.#clips.get(id)?.add(index, bytes)
  }

  /** It can be tried again from now on. Without a length, it lasted until its last sound was written. */
  end(id: string, durationMs: number | null): void {
    // A second end, or one after a discard, finds no id here and changes nothing.
    if (!this.#underWay.delete(id)) return
    // Without a single byte of sound there is nothing to try again, so the entry goes as well.
    if (this.#clips.get(id)?.bytes.length === 0) {
      this.discard(id)
      return
    }
    void this.#closeClip(id)
    void this.#change(id, (entry) => this.#measure({ ...entry, durationMs }))
  }

  /** Fails with `RetryUnavailable`. */
  async resume(entryId: string): Promise<DictatedClip> {
    // An entry that has its text can't be resumed, as its sound is deleted or about to be.
    const entry = this.#entries.find(({ id, text }) => id === entryId && text === null)
    const bytes = entry ? await this.#readClip(entryId) : null
    if (!entry || !bytes?.length) throw new RetryUnavailable("audio_missing")
    return { bytes, durationMs: entry.durationMs ?? 0 }
  }

  /** The sound goes once the disk has the text. */
  async keepText(entryId: string, text: string): Promise<void> {
    // The order matters: if the index can't be written, the sound stays, and the next start still
    // has something to transcribe.
    const isSaved = await this.#change(entryId, (entry) => ({ ...entry, text }))
    if (isSaved) await this.#deleteClip(entryId)
  }

  discard(...entryIds: readonly string[]): void {
    this.#remove(entryIds)
  }

  close(): void {
    clearInterval(this.#pruning)
  }

  #change(entryId: string, change: (entry: DictationEntry) => DictationEntry): Promise<boolean> {
    // An unknown id leaves the entries as they are, so a text that arrives after a discard doesn't
    // bring the entry back.
    this.#entries = this.#entries.map((entry) => (entry.id === entryId ? change(entry) : entry))
    this.#prune()
    return this.#save()
  }

  #prune(): void {
    this.#remove(pruneEntries(this.#entries, Date.now()).dropped)
  }

  #remove(ids: readonly string[]): void {
    // Saves a needless write, as pruning runs with each change and often drops nothing.
    if (ids.length === 0) return
    this.#entries = this.#entries.filter(({ id }) => !ids.includes(id))
    for (const id of ids) {
      this.#underWay.delete(id)
      void this.#deleteClip(id)
    }
    void this.#save()
  }

  /** False when the disk didn't take it. */
  async #save(): Promise<boolean> {
    // Told before the write, so listeners see the new entries even when the disk refuses them.
    this.#tellChange()
    try {
      await writeWholeFile(this.#indexPath, JSON.stringify({ entries: this.#entries }))
      return true
    } catch (error) {
      log.error("The history of dictations could not be saved", { error })
      return false
    }
  }

  async #readClip(id: string): Promise<Uint8Array | null> {
    // Memory goes first: it may hold pieces that the disk hasn't taken yet.
    const clip = this.#clips.get(id)
    if (clip) return clip.bytes
    try {
      return await readFile(this.#clipPath(id))
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code === "ENOENT") return null
      throw new RetryUnavailable("unreadable", error)
    }
  }

  async #closeClip(id: string): Promise<void> {
    const clip = this.#clips.get(id)
    await clip?.close()
    // If the disk refused a piece, the clip stays in the map, since memory has the one complete
    // copy.
    if (clip?.isWritten) this.#clips.delete(id)
  }

  async #deleteClip(id: string): Promise<void> {
    try {
      // Waits for writes that are still queued, so that none of them can create the file again
      // after its removal.
      await this.#closeClip(id)
      this.#clips.delete(id)
      await rm(this.#clipPath(id), { force: true })
    } catch (error) {
      log.warn("The sound of a dictation could not be deleted", { error })
    }
  }

  get #indexPath(): string {
    return join(this.#folder, "history.json")
  }

  #clipPath(id: string): string {
    return join(this.#folder, `${id}${CLIP_ENDING}`)
  }

  #restore(): readonly DictationEntry[] {
    const noted = this.#readEntries()
    const notedIds = new Set(noted.map(({ id }) => id))
    const clips = new Set(
      readdirSync(this.#folder).flatMap((name) =>
        name.endsWith(CLIP_ENDING) ? name.slice(0, -CLIP_ENDING.length) : []
      )
    )
    // Finishes the deletion if the app stopped after the text was saved but before its sound was
    // gone.
    for (const { id, text } of noted) if (text !== null && clips.has(id)) void this.#deleteClip(id)
    // Sound without an entry gets one, dated by the file's last change. Files whose name isn't a
    // UUID fail the schema and are passed over.
    const unnoted = [...clips].flatMap((id) => {
      const createdAtMs = statSync(this.#clipPath(id)).mtimeMs
      const entry = { id, createdAtMs, durationMs: null, text: null }
      return notedIds.has(id) ? [] : (dictationEntrySchema.safeParse(entry).data ?? [])
    })
    // An entry with neither text nor sound is dropped, as it could be neither shown nor retried.
    // What remains gets a length and is sorted, because recovered entries were added at the end.
    return [...noted, ...unnoted]
      .filter(({ id, text }) => text !== null || clips.has(id))
      .map((entry) => this.#measure(entry))
      .toSorted((a, b) => b.createdAtMs - a.createdAtMs)
  }

  #measure(entry: DictationEntry): DictationEntry {
    if (entry.durationMs !== null) return entry
    // With a start at 1000 and the last write at 4500, the length is 3500 ms. A missing file
    // counts as 0, which the maximum turns into a length of 0. A recovered entry also gets 0, as
    // its start is that same file time.
    const heardUntil = statSync(this.#clipPath(entry.id), { throwIfNoEntry: false })?.mtimeMs ?? 0
    return { ...entry, durationMs: Math.max(0, heardUntil - entry.createdAtMs) }
  }

  #readEntries(): readonly DictationEntry[] {
    try {
      const content: unknown = JSON.parse(readFileSync(this.#indexPath, "utf8"))
      const entries = isRecord(content) ? content["entries"] : null
      if (!Array.isArray(entries)) throw new Error("The file holds no entries")
      // Entries are checked one by one, so a malformed one is left out and the others survive.
      return entries.flatMap((entry) => dictationEntrySchema.safeParse(entry).data ?? [])
    } catch (error) {
      // No index yet is the normal case at an account's first start, and isn't damage.
      if ((error as NodeJS.ErrnoException).code === "ENOENT") return []
      log.warn("The history of dictations is damaged, and is set aside", { error })
      // Renamed because the next save would otherwise overwrite the contents. The time in the name
      // keeps earlier damaged copies apart.
      renameSync(this.#indexPath, `${this.#indexPath}.damaged-${Date.now()}`)
      return []
    }
  }
}
