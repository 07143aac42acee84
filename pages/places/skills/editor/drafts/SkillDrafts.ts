import { captureException } from "../../../../base/telemetry/index.ts"
import { keepForAccount } from "../../../../service/account-change/index.ts"
import type { SkillFormValues } from "../../files/SkillFormValues.ts"
import type { SkillLocation } from "../../local/localSkillPaths.ts"
import { openSkillDraftStorage, type SkillDraftStorage } from "./skillDraftStorage.ts"

/** What somebody has written of a skill and not saved. */
export interface SkillDraft {
  readonly values: SkillFormValues
  /** The saved version that it changes; 0 for a new skill. Those of this machine have a text. */
  readonly version: number | string
  /** Where a new skill of this machine shall lie, once somebody has chosen it. */
  readonly location?: SkillLocation | undefined
}

/** In milliseconds. A skill may be large, and people type fast. Whoever leaves the page need not wait. */
const WRITE_PAUSE = 1000

/**
 * The unsaved skills of one account in one workspace, by the keys of their editors. Leaving an editor, or
 * the app, loses nothing.
 */
export class SkillDrafts {
  /** By editor, the file that was open last. */
  readonly openPaths = new Map<string, string>()
  readonly #storage: SkillDraftStorage
  readonly #listeners = new Set<() => void>()
  readonly #unwritten = new Set<string>()
  #drafts: ReadonlyMap<string, SkillDraft> = new Map()
  #isLoaded = false
  #isWriting = false

  constructor(storage: SkillDraftStorage) {
    this.#storage = storage
    void this.#load()
  }

  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener)
    return () => void this.#listeners.delete(listener)
  }

  /** Whether those of the last time are there. */
  readonly isLoaded = (): boolean => this.#isLoaded

  get(editorKey: string): SkillDraft | undefined {
    return this.#drafts.get(editorKey)
  }

  /** Null once everything is saved, or nothing of it is wanted. */
  set(editorKey: string, draft: SkillDraft | null): void {
    const drafts = new Map(this.#drafts)
    // What was changed last stands at the end.
    drafts.delete(editorKey)
    if (draft) drafts.set(editorKey, draft)
    this.#drafts = drafts
    this.#unwritten.add(editorKey)
    this.#tell()
    void this.#write()
  }

  /** Once `values` are saved, only what was written since is left to save, in the editor of the saved skill. */
  settle(
    draftKey: string,
    values: SkillFormValues,
    saved: { readonly key: string; readonly version: SkillDraft["version"] }
  ): void {
    const newest = this.get(draftKey)
    const isBehind = newest !== undefined && newest.values !== values
    const openPath = this.openPaths.get(draftKey)
    if (openPath !== undefined) this.openPaths.set(saved.key, openPath)
    this.set(saved.key, isBehind ? { values: newest.values, version: saved.version } : null)
  }

  /** The key of the new skill that was written last and waits to be saved; undefined for a blank one. */
  findNewSkill(): number | undefined {
    const editorKey = [...this.#drafts.keys()].findLast((key) => key.startsWith("create:"))
    const key = Number(editorKey?.slice("create:".length))
    return Number.isNaN(key) ? undefined : key
  }

  /** For when the page ends: what was typed last may still wait for its turn. */
  async writeNow(): Promise<void> {
    const keys = [...this.#unwritten]
    if (keys.length === 0) return
    this.#unwritten.clear()
    try {
      await this.#storage.write(keys.map((key) => [key, this.#drafts.get(key)]))
    } catch (error) {
      captureException(error)
    }
  }

  async #load(): Promise<void> {
    try {
      const stored = await this.#storage.read()
      this.#drafts = new Map([...stored, ...this.#drafts])
    } catch (error) {
      // Without storage they last as long as the page.
      captureException(error)
    }
    this.#isLoaded = true
    this.#tell()
  }

  /** One write at a time, the last state of all. */
  async #write(): Promise<void> {
    if (this.#isWriting) return
    this.#isWriting = true
    while (this.#unwritten.size > 0) {
      await this.writeNow()
      await new Promise((resolve) => setTimeout(resolve, WRITE_PAUSE))
    }
    this.#isWriting = false
  }

  #tell(): void {
    for (const listener of this.#listeners) listener()
  }
}

const opened = new Map<string, SkillDrafts>()

keepForAccount({ reset: () => opened.clear() })

addEventListener("pagehide", () => {
  for (const drafts of opened.values()) void drafts.writeNow()
})

/** `placeId` names the account and its workspace. */
export function getSkillDrafts(placeId: string): SkillDrafts {
  const drafts = opened.get(placeId) ?? new SkillDrafts(openSkillDraftStorage(placeId))
  opened.set(placeId, drafts)
  return drafts
}
