/*
 * Keeps the list of muted apps in the settings and tells its followers of changes. Reads go to the
 * settings each time, so no copy here can grow stale.
 */
import { z } from "zod"
import type { MutedApp } from "#shared/desktop/recording/rpc.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { SettingsStore } from "../../../base/settings/index.ts"

const KEY = "meetingPromptMutedApps"
/**
 * Anything stored in another shape, or nothing at all, reads as an empty list instead of throwing.
 */
const stored = z.array(z.object({ key: z.string(), name: z.string() })).catch([])

/** Programs whose calls bring no question, until their user takes that back. */
export class MutedApps {
  readonly #settings: Pick<SettingsStore, "getSetting" | "setSetting">

  /**
   * Has to stand above `follow`, as fields are set up in the order they are written.
   */
  readonly #listeners = new Listeners()
  /** Tells of each change. Returns how to end it. */
  readonly follow = this.#listeners.subscribe

  constructor(settings: Pick<SettingsStore, "getSetting" | "setSetting">) {
    this.#settings = settings
  }

  get all(): readonly MutedApp[] {
    return stored.parse(this.#settings.getSetting(KEY))
  }

  isMuted(key: string): boolean {
    return this.all.some((app) => app.key === key)
  }

  mute({ key, name }: MutedApp): void {
    // A key is stored once; muting it again writes nothing and tells nobody.
    if (!this.isMuted(key)) this.#store([...this.all, { key, name }])
  }

  unmute(key: string): void {
    this.#store(this.all.filter((app) => app.key !== key))
  }

  #store(apps: readonly MutedApp[]): void {
    // Written before the listeners hear of it, so that they read the new list.
    this.#settings.setSetting(KEY, apps)
    this.#listeners.tell()
  }
}
