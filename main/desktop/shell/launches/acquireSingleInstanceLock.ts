import { randomUUID } from "node:crypto"
import type { App } from "#desktop-shell"
import { getLogger } from "../../../base/telemetry/index.ts"

const logger = getLogger("launches")

/** Few and short: a lock that an ending instance holds makes each try wait for that end. */
const LOCK_RETRIES = 2
const LOCK_RETRY_DELAY_MS = 10

/**
 * False when another instance runs. Each refused try tells that one of this launch, always with the
 * same id, so that it can follow the first and ignore the others.
 */
export async function acquireSingleInstanceLock(app: App): Promise<boolean> {
  const notification = { launchId: randomUUID() }
  if (await app.requestSingleInstanceLock(notification)) return true
  for (let attempt = 1; attempt <= LOCK_RETRIES; attempt++) {
    logger.debug(`Single-instance lock not acquired, retrying (${attempt}/${LOCK_RETRIES})...`)
    await new Promise((resolve) => setTimeout(resolve, LOCK_RETRY_DELAY_MS))
    if (await app.requestSingleInstanceLock(notification)) return true
  }
  return false
}
