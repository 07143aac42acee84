import type { Updater } from "#desktop-shell"
import { getLogger } from "../../base/telemetry/index.ts"
import { isExpectedCancellation } from "./errors/isExpectedCancellation.ts"

const logger = getLogger("updates")

/** Hands a downloaded version over to the updater. What it reports meanwhile ends the attempt. */
export function makeInstaller(updater: Updater) {
  let isInstalling = false
  let failure: { readonly error: unknown } | null = null
  return {
    /** Whether the error belongs to the attempt that is going on. */
    tookError: (error: unknown): boolean => {
      if (isInstalling) failure = { error }
      return isInstalling
    },
    /** False when it did not start; the app then goes on. */
    quitAndInstall: (): boolean => {
      failure = null
      isInstalling = true
      try {
        updater.quitAndInstall({ isSilent: false, isStartedAgain: true })
      } catch (error) {
        failure = { error }
      } finally {
        isInstalling = false
      }
      if (failure === null) return true
      const { error } = failure
      if (updater.needsAdministrator && isExpectedCancellation(error)) {
        logger.warn("Auto-updater quitAndInstall cancelled", { error })
      } else {
        logger.error("Auto-updater quitAndInstall failed", { error })
      }
      return false
    }
  }
}
