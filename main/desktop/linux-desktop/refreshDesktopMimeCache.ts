/*
 * Runs update-desktop-database over one folder of desktop entries, in two forms that report alike:
 * an Effect that waits for the tool through runDesktopTool, and a blocking call for a process
 * about to end. Both turn a missing tool into a debug line and other failures into a warning, so
 * callers get no result to check.
 */
import { Effect, type PlatformError } from "effect"
import { spawnSync } from "node:child_process"
import { getLogger } from "../../base/telemetry/index.ts"
import { runDesktopTool } from "./runDesktopTool.ts"

const logger = getLogger("linux-desktop")

const tool = "update-desktop-database"
const SYNC_COMMAND_TIMEOUT_MS = 5000

/** Tells the desktop which links its programs take by now. Never fails. */
export const refreshDesktopMimeCache = (applicationsDir: string, env: NodeJS.ProcessEnv) =>
  Effect.scoped(runDesktopTool(tool, [applicationsDir], env)).pipe(
    Effect.match({
      onSuccess: (exitCode) => {
        if (exitCode === 0) return
        logger.warn("AppImage desktop MIME cache refresh failed", { applicationsDir, exitCode })
      },
      onFailure: (error) => {
        // A timeout also arrives here, as an error of another type than a failed start, so the
        // reason is looked for before its tag is read.
        const isMissing = "reason" in error && isNotFound(error.reason)
        if (isMissing) logMissingTool()
        else logger.warn("AppImage desktop MIME cache refresh failed", { applicationsDir, error })
      }
    })
  )

/** The same for a process that ends right after it. */
export function refreshDesktopMimeCacheSync(applicationsDir: string): void {
  const { status: exitCode, error } = spawnSync(tool, [applicationsDir], {
    stdio: "ignore",
    timeout: SYNC_COMMAND_TIMEOUT_MS
  })
  // spawnSync gives a failed start or a timeout back as error instead of throwing. The status is
  // null then, as it is when a signal ends the tool.
  if ((error as NodeJS.ErrnoException | undefined)?.code === "ENOENT") logMissingTool()
  else if (error || exitCode !== 0) {
    const fields = { applicationsDir, exitCode, error }
    logger.warn("AppImage desktop MIME cache refresh failed after update", fields)
  }
}

const isNotFound = ({ _tag }: PlatformError.PlatformError["reason"]) => _tag === "NotFound"

function logMissingTool(): void {
  logger.debug("update-desktop-database is not installed; MIME cache not refreshed")
}
