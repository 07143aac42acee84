/*
 * Asks the runtime's config whether storage usage is enabled and keeps the answer for as long as
 * the object lives. Callers share one pending read, and a failed read counts as off for those who
 * waited on it.
 */
import { getLogger } from "../../../../base/telemetry/index.ts"
import { readAppServerConfig } from "../creation/SessionSettings.ts"
import type { LocalBackend } from "../LocalBackend.ts"

const logger = getLogger("code-backend")

/** Whether the runtime measures its disk space. Read once, as long as it can be read. */
export class StorageSwitch {
  readonly #backend: Pick<LocalBackend, "catalogueConnection">
  #read: Promise<boolean | null> | null = null

  constructor(backend: Pick<LocalBackend, "catalogueConnection">) {
    this.#backend = backend
  }

  async isStorageUsageEnabled(): Promise<boolean> {
    const read = (this.#read ??= this.readStorageUsageEnabled())
    const isEnabled = await read
    // Only a failed read is forgotten, so the next call tries again. The comparison keeps a late
    // waiter from dropping a newer read.
    if (isEnabled === null && this.#read === read) this.#read = null
    return isEnabled ?? false
  }

  async readStorageUsageEnabled(): Promise<boolean | null> {
    try {
      const { config } = await readAppServerConfig(await this.#backend.catalogueConnection())
      return config.experimentalEnableStorageUsage
    } catch (error) {
      logger.warn(`Could not read the storage usage flag: ${String(error)}`)
      return null
    }
  }
}
