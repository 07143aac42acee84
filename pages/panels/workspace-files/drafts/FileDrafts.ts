import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { Entries } from "../../../service/kept/index.ts"
import { settleDraft, type FileDraft, type SaveOutcome } from "./FileDraft.ts"

/** What an editor needs of the drafts. */
export interface FileDraftStore {
  readonly get: (key: string) => FileDraft | undefined
  readonly set: (key: string, draft: FileDraft) => void
  readonly clear: (key: string) => void
  /** Hears of each change of the key's draft, and of its saves. */
  readonly subscribe: (key: string, listener: () => void) => () => void
  readonly isSaving: (key: string) => boolean
}

/** Writes the text of a draft to the file that it started from, or with null to a new one under its name. */
export type SaveOperation = (text: string, baseDigest: string | null) => Promise<SaveOutcome>

/**
 * The drafts of one person. Editors come and go, drafts stay, and those that no file holds yet lie on the
 * disk as well: there they outlive the app.
 */
export class FileDrafts implements FileDraftStore {
  readonly #entries: Entries<FileDraft>
  readonly #drafts = new Map<string, FileDraft>()
  readonly #listeners = new Map<string, Listeners>()
  readonly #saving = new Set<string>()
  /** By key, what our own saves have replaced: whoever reads the file may tell of it once more. */
  readonly #replaced = new Map<string, Set<string>>()
  /** By key, how many editors are still told the file as it was before our last save. */
  readonly #behind = new Map<string, number>()
  /** Settles when the drafts of the last time are there. */
  readonly loaded: Promise<void>

  constructor(entries: Entries<FileDraft>) {
    this.#entries = entries
    this.loaded = this.#load()
  }

  readonly get = (key: string): FileDraft | undefined => this.#drafts.get(key)

  readonly set = (key: string, draft: FileDraft): void => {
    this.#drafts.set(key, draft)
    this.#tell(key)
  }

  readonly clear = (key: string): void => {
    if (this.#drafts.delete(key)) this.#tell(key)
  }

  readonly subscribe = (key: string, listener: () => void): (() => void) => {
    const listeners = this.#listeners.get(key) ?? new Listeners()
    this.#listeners.set(key, listeners)
    const stop = listeners.subscribe(listener)
    return () => {
      stop()
      if (listeners.size === 0) this.#listeners.delete(key)
    }
  }

  readonly isSaving = (key: string): boolean => this.#saving.has(key)

  /** Somebody shows the file of the draft, and so what becomes of it. */
  readonly isShown = (key: string): boolean => this.#listeners.has(key)

  /** Whether a file is told as it was before our last saves. */
  readonly isOutdated = (key: string, digest: string): boolean =>
    this.#replaced.get(key)?.has(digest) === true

  /** The file is told as our last save has left it: what differs from now on, others have done. */
  readonly forgetReplaced = (key: string): void => void this.#replaced.delete(key)

  /** For an editor that is told the file as it was before our last save, until the returned function is called. */
  readonly waitForEditor = (key: string): (() => void) => {
    const count = (change: number) => {
      this.#behind.set(key, (this.#behind.get(key) ?? 0) + change)
      this.#tellListeners(key)
    }
    count(1)
    return () => count(-1)
  }

  /** Without the draft, an editor would show the file as it was. */
  readonly isWaiting = (key: string): boolean => (this.#behind.get(key) ?? 0) > 0

  /** Saves the draft as it is now, and gives null when there is nothing to save. One save at a time. */
  async save(key: string, operation: SaveOperation): Promise<SaveOutcome | null> {
    const draft = this.get(key)
    if (!draft || this.#saving.has(key)) return null
    const { text, baseDigest } = draft
    this.#saving.add(key)
    this.#tell(key)
    const outcome = await operation(text, baseDigest).catch(() => ({ type: "failed" as const }))
    this.#saving.delete(key)
    if (outcome.type === "saved" && outcome.digest !== baseDigest) {
      const replaced = this.#replaced.get(key) ?? new Set()
      replaced.delete(outcome.digest)
      this.#replaced.set(key, replaced.add(baseDigest))
    }
    const now = this.get(key)
    // Without a draft, the user has let go of it meanwhile.
    if (now) this.set(key, settleDraft(now, text, outcome))
    else this.#tell(key)
    return outcome
  }

  #tell(key: string): void {
    const draft = this.get(key)
    if (draft && !draft.saved) this.#entries.write(key, draft)
    else this.#entries.forget(key)
    this.#tellListeners(key)
  }

  #tellListeners(key: string): void {
    this.#listeners.get(key)?.tell()
  }

  async #load(): Promise<void> {
    await this.#entries.whenLoaded()
    for (const [key, { text, baseDigest, conflictDigest }] of this.#entries.find()) {
      if (this.#drafts.has(key)) continue
      // Who opens a file only looks at it: what was left of the last time waits to be asked for.
      const conflict = conflictDigest !== undefined && { conflictDigest }
      this.#drafts.set(key, { text, baseDigest, ...conflict, paused: true })
    }
  }
}
