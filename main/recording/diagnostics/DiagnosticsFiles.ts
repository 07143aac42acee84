/*
 * Keeps diagnostics bundles as JSON files in one folder, named after their meeting ids. A write
 * stores the bundle and then removes the files changed longest ago beyond the limit. A read gives
 * null for what can't be found, parsed or recognized, and fills in fields that a stored bundle
 * lacks. Both check the id before they build a path from it.
 */
import { mkdir, readdir, readFile, rm, stat } from "node:fs/promises"
import { join } from "node:path"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { writeWholeFile } from "../../base/storage/index.ts"
import type { DiagnosticsBundle } from "./bundle.ts"

const MAX_PERSISTED_MEETING_DIAGNOSTICS = 50
/** Pages hand in the ids that become names of files. */
const MEETING_ID = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/

/** One file for each of the latest meetings. */
export class DiagnosticsFiles {
  readonly #folder: string

  constructor(folder: string) {
    this.#folder = folder
  }

  async write(bundle: DiagnosticsBundle): Promise<void> {
    const path = this.#pathOf(bundle.meetingId)
    if (!path) return
    await mkdir(this.#folder, { recursive: true })
    await writeWholeFile(path, JSON.stringify(bundle, null, 2))
    await this.#evictOldPersistedDiagnostics()
  }

  async readPersistedDiagnosticsBundle(meetingId: string): Promise<DiagnosticsBundle | null> {
    const path = this.#pathOf(meetingId)
    if (!path) return null
    try {
      const bundle: unknown = JSON.parse(await readFile(path, "utf8"))
      return isMeetingDiagnosticsBundle(bundle) ? normalizePersistedDiagnostics(bundle) : null
    } catch {
      return null
    }
  }

  async #evictOldPersistedDiagnostics(): Promise<void> {
    // Meetings that are still to be saved lie beside them.
    const names = (await readdir(this.#folder))
      .filter((name) => name.endsWith(".json") && MEETING_ID.test(name.slice(0, -".json".length)))
      .map((name) => join(this.#folder, name))
    if (names.length <= MAX_PERSISTED_MEETING_DIAGNOSTICS) return
    const files = await Promise.all(
      names.map(async (path) => ({ path, changedAt: (await stat(path)).mtimeMs }))
    )
    // Newest first, so the slice holds what lies beyond the limit: of 52 files, the two changed
    // longest ago go.
    const old = files
      .toSorted((a, b) => b.changedAt - a.changedAt)
      .slice(MAX_PERSISTED_MEETING_DIAGNOSTICS)
    // A file that can't be removed doesn't fail the write; the next one tries again.
    await Promise.all(old.map(({ path }) => rm(path, { force: true }).catch(() => {})))
  }

  /**
   * Null for an id that isn't shaped like a lowercase UUID, so no separator or dot of an id gets
   * into the path.
   */
  #pathOf(meetingId: string): string | null {
    return MEETING_ID.test(meetingId) ? join(this.#folder, `${meetingId}.json`) : null
  }
}

const isTextOrNull = (value: unknown): boolean => value === null || typeof value === "string"

/**
 * Checks the version and the outer shape, not the entries of the lists or the fields within each
 * part.
 */
function isMeetingDiagnosticsBundle(value: unknown): value is DiagnosticsBundle {
  return (
    isRecord(value) &&
    value["schemaVersion"] === 1 &&
    typeof value["generatedAt"] === "string" &&
    typeof value["meetingId"] === "string" &&
    isTextOrNull(value["recordingSessionId"]) &&
    ["app", "summary", "audio"].every((part) => isRecord(value[part])) &&
    ["webSocketAttempts", "timeline"].every((part) => Array.isArray(value[part]))
  )
}

/**
 * Spread before the stored summary, so a stored value wins and null fills just the missing keys.
 */
const unknownOnce: Partial<DiagnosticsBundle["summary"]> = {
  stopRequestedAt: null,
  stopSource: null,
  stopReason: null,
  autoEndConfirmationActiveAtStop: null,
  micMissingMs: null,
  systemMissingMs: null
}

/** Earlier versions of the app wrote down less. */
const normalizePersistedDiagnostics = (bundle: DiagnosticsBundle): DiagnosticsBundle => ({
  ...bundle,
  app: { version: null, isPackaged: null, ...bundle.app },
  summary: {
    ...unknownOnce,
    ...bundle.summary
  }
})
