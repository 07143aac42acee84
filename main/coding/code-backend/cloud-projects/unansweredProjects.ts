import { z } from "zod"
import type { SettingsStore } from "../../../base/settings/index.ts"

const KEY = "codeUnansweredProjects"
const EntriesSchema = z.array(z.tuple([z.string(), z.array(z.string())]))

type Settings = Pick<SettingsStore, "getSetting" | "setSetting">

/**
 * By what a cloud project was to be made for: the projects like it that were there before, while nobody
 * knows whether it was made and recorded. One more than these is the lost one.
 */
class UnansweredProjects {
  #before = new Map<string, readonly string[]>()
  #settings: Settings | null = null

  /** The app can end before an answer comes. */
  keepIn(settings: Settings): void {
    this.#settings = settings
    this.#before = new Map(EntriesSchema.safeParse(settings.getSetting(KEY)).data)
  }

  get(key: string): readonly string[] | undefined {
    return this.#before.get(key)
  }

  set(key: string, before: readonly string[]): void {
    this.#before.set(key, before)
    this.#save()
  }

  delete(key: string): void {
    if (this.#before.delete(key)) this.#save()
  }

  #save(): void {
    this.#settings?.setSetting(KEY, [...this.#before])
  }
}

export const unansweredProjects = new UnansweredProjects()
