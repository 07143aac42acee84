/*
 * Compares the stored version with the running one at launch, logs a transition and stores the
 * running version for the next launch.
 */
import type { SettingsStore } from "../../../base/settings/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { detectVersionTransition } from "./detectVersionTransition.ts"

const logger = getLogger("lifecycle")

/** Remembers which version ran last, and logs an install or an update. */
export function noteVersion(settings: SettingsStore, currentVersion: string): void {
  const last = settings.getSetting("lastLaunchedVersion")
  const transition = detectVersionTransition({
    currentVersion,
    lastLaunchedVersion: typeof last === "string" ? last : null,
    profileHasPriorState: !settings.isNew
  })
  if (transition) logger.info("The app has another version", { ...transition })
  // Goes by the stored value and not by the transition: a used profile without a number gives no
  // transition, but still gets its number here.
  if (last !== currentVersion) settings.setSetting("lastLaunchedVersion", currentVersion)
}
