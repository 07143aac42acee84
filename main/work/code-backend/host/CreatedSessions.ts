import { z } from "zod"
import type { SettingsStore } from "../../../desktop/shell/index.ts"
import type { LocalBackendHost } from "../local/LocalBackend.ts"

const KEY = "codeCreatedSessions"
/** A page asks again within minutes, if at all. */
const MAX_REMEMBERED = 20

const EntriesSchema = z.array(z.tuple([z.string(), z.string()]))

/**
 * Remembers which session a request has made. When the answer was lost in a restart, the page's next try
 * finds the same session.
 */
export class CreatedSessions implements NonNullable<LocalBackendHost["createdSessions"]> {
  readonly #settings: Pick<SettingsStore, "getSetting" | "setSetting">

  constructor(settings: Pick<SettingsStore, "getSetting" | "setSetting">) {
    this.#settings = settings
  }

  get(idempotencyKey: string): string | undefined {
    return this.#read().find(([key]) => key === idempotencyKey)?.[1]
  }

  set(idempotencyKey: string, codeSessionId: string): void {
    const others = this.#read().filter(([key]) => key !== idempotencyKey)
    const created = [...others, [idempotencyKey, codeSessionId]]
    this.#settings.setSetting(KEY, created.slice(-MAX_REMEMBERED))
  }

  #read(): z.infer<typeof EntriesSchema> {
    return EntriesSchema.safeParse(this.#settings.getSetting(KEY)).data ?? []
  }
}
