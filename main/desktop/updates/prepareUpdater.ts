/*
 * Fits an updater with replacement steps before it is used. The AppImage relaunch is set up first,
 * whatever the platform; on Windows the signature check is then replaced as well.
 */
import type { Updater } from "#desktop-shell"
import { getLogger } from "../../base/telemetry/index.ts"
import { relaunchAppImageWithoutInheritedDescriptors } from "./relaunchAppImage.ts"
import { makeWindowsSignatureVerifier } from "./windows-signature/makeWindowsSignatureVerifier.ts"
import { readNatively } from "./windows-signature/readNatively.ts"
import { runPowerShell } from "./windows-signature/runPowerShell.ts"

const logger = getLogger("updates")

/** Puts our own steps in place of the updater's, on the systems that need them. */
export function prepareUpdater(updater: Updater): void {
  relaunchAppImageWithoutInheritedDescriptors(updater)
  if (process.platform !== "win32") return
  // The verifier is handed its ways to run PowerShell and read files, and its messages become
  // warnings.
  updater.verifySignature = makeWindowsSignatureVerifier(
    runPowerShell,
    readNatively,
    process.env,
    (text) => logger.warn(text)
  )
}
