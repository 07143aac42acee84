/*
 * Logs a failed listing with its error code, after looking whether the folder still exists: a
 * missing one is logged as info, anything else as a warning.
 */
import { stat } from "node:fs/promises"
import { withTimeout } from "#shared/helpers/values/withTimeout.ts"
import { getLogger } from "../../../../base/telemetry/index.ts"
import { appServerErrorCode } from "../appServerErrorCode.ts"

const STAT_TIMEOUT_MS = 1000

const logger = getLogger("code-backend")

/** People delete folders without telling the app: that is no warning. */
export async function logCheckoutListFailure(
  what: string,
  directoryPath: string,
  failure: unknown
): Promise<void> {
  const message = `Failed to list ${what} (${appServerErrorCode(failure)})`
  // Only these two codes count as gone. Another failure of stat, such as EACCES, says nothing
  // about a deletion, so it leads to the warning.
  const isGone = await withTimeout(STAT_TIMEOUT_MS, stat(directoryPath)).then(
    () => false,
    (error: NodeJS.ErrnoException) => error.code === "ENOENT" || error.code === "ENOTDIR"
  )
  if (isGone) logger.info(`${message}: its folder is gone`)
  else logger.warn(message)
}
