import { Effect } from "effect"
import { createHash } from "node:crypto"
import { rm } from "node:fs/promises"
import { join } from "node:path"
import type { ModuleStorage } from "../OskaModuleHost.ts"
import { StoredValue } from "./StoredValue.ts"

/** What modules keep: a folder for each scope, and in it a file for each module. */
export class ModuleStorages {
  readonly #folder: string
  /** By scope and module: only one may ever write to a file. */
  readonly #values = new Map<string, Map<string, StoredValue>>()

  constructor(folder: string) {
    this.#folder = folder
  }

  of(hostId: string, moduleId: string): ModuleStorage {
    const values = this.#values.get(hostId) ?? new Map<string, StoredValue>()
    this.#values.set(hostId, values)
    const stored =
      values.get(moduleId) ?? new StoredValue(join(this.#folderOf(hostId), `${moduleId}.json`))
    values.set(moduleId, stored)
    return {
      read: Effect.promise(() => stored.read()),
      write: (value) => Effect.promise(() => stored.update(() => value)),
      update: (change) => Effect.promise(() => stored.update(change))
    }
  }

  /** Nobody may use the scope's storage any more. */
  async remove(hostId: string): Promise<void> {
    const values = this.#values.get(hostId)
    this.#values.delete(hostId)
    if (values) await settled(values)
    await rm(this.#folderOf(hostId), { recursive: true, force: true })
  }

  async settled(): Promise<void> {
    for (const scope of this.#values.values()) await settled(scope)
  }

  /** Pages name scopes, and a name can hold anything. */
  #folderOf(hostId: string): string {
    return join(this.#folder, createHash("sha256").update(hostId).digest("hex").slice(0, 32))
  }
}

const settled = (values: ReadonlyMap<string, StoredValue>) =>
  Promise.all(Array.from(values.values(), (value) => value.settled()))
