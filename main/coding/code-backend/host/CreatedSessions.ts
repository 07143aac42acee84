import { z } from "zod"
import type { SettingsStore } from "../../../base/settings/index.ts"
import type { LocalBackendHost } from "../local/LocalBackend.ts"

const KEY = "codeCreatedSessions"
/** A page asks again within minutes, if at all. */
const MAX_REMEMBERED = 100

const EntriesSchema = z.array(z.tuple([z.string(), z.string()]))

/**
 * Remembers which session a request has made. When the answer was lost in a restart, the page's next try
 * finds the same session, and the page knows it in the lists.
 */
export class CreatedSessions implements NonNullable<LocalBackendHost["createdSessions"]> {
  readonly #settings: Pick<SettingsStore, "getSetting" | "setSetting">
  readonly #created: Map<string, string>
  readonly #keys: Map<string, string>

  constructor(settings: Pick<SettingsStore, "getSetting" | "setSetting">) {
    this.#settings = settings
    const stored = EntriesSchema.safeParse(settings.getSetting(KEY)).data ?? []
    this.#created = new Map(stored)
    this.#keys = new Map(stored.map(([key, id]) => [id, key]))
  }

  get(idempotencyKey: string): string | undefined {
    return this.#created.get(idempotencyKey)
  }

  keyOf(codeSessionId: string): string | undefined {
    return this.#keys.get(codeSessionId)
  }

  set(idempotencyKey: string, codeSessionId: string): void {
    this.#created.delete(idempotencyKey)
    this.#created.set(idempotencyKey, codeSessionId)
    this.#keys.set(codeSessionId, idempotencyKey)
    this.#settings.setSetting(KEY, [...this.#created].slice(-MAX_REMEMBERED))
  }
}
