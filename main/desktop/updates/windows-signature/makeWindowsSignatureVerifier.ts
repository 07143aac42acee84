/*
 * Builds the check that the updater runs on a downloaded installer. PowerShell is asked first, and
 * the native reader only when PowerShell could not be started. The resulting reading either ends
 * in an error or goes on to signatureProblem, whose answer is returned.
 */
import type { SignatureCheck } from "#desktop-shell"
import { authenticodeCommand, type PowerShellCommand } from "./authenticodeCommand.ts"
import { readSignature, type Reading } from "./readSignature.ts"
import type { RunResult } from "./runPowerShell.ts"
import { signatureProblem } from "./signatureProblem.ts"

/**
 * Takes an installer only when one of its publishers signed that very file. Rejects when nobody can
 * tell who did.
 */
export function makeWindowsSignatureVerifier(
  run: (command: PowerShellCommand) => Promise<RunResult>,
  readNatively: (updateFile: string) => Promise<Reading>,
  env: NodeJS.ProcessEnv,
  warn: (text: string) => void
): SignatureCheck {
  return async (publisherNames, updateFile) => {
    const result = await run(authenticodeCommand(updateFile, env))
    let reading: Reading
    // A timeout or a bad exit does not lead to the native reader: such a result goes to
    // readSignature, which may find it unreadable.
    if (result.type === "spawn-failed") {
      const { message } = result.error
      warn(
        `PowerShell could not run (${message}): reading the update signature with WinVerifyTrust`
      )
      reading = await readNatively(updateFile)
    } else {
      reading = readSignature(result)
    }
    // Throwing keeps "nobody can tell" apart from a returned problem, which means that the
    // signature was read and turned down.
    if (reading.type === "unreadable") {
      throw new Error(
        `Cannot verify the signature of the update, so it is not installed: ${reading.reason}`
      )
    }
    const problem = signatureProblem(reading.signature, updateFile, publisherNames)
    if (problem !== null) warn(`Update signature rejected: ${problem}`)
    // Null means that no problem was found, so the caller must not take an empty answer for a
    // failure.
    return problem
  }
}
