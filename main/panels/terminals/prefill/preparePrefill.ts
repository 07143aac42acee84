/*
 * Decides by the shell's program how a command gets to its first prompt: a key binding for
 * PowerShell, a bracketed paste for others, or a rejection. The arguments are needed before the
 * shell starts, the rest only after.
 */
import { realpath } from "node:fs/promises"
import { isMacOsLegacyPosixShell } from "../shells/macOsLegacyShell.ts"
import { shellExecutableName } from "../shells/shellExecutableName.ts"
import type { CommandPrefill, PrefillOptions } from "./CommandPrefill.ts"
import { preparePowerShellPrefill } from "./preparePowerShellPrefill.ts"
import { startPastePrefill } from "./startPastePrefill.ts"

/** A shell is started with the arguments, and then the prefill. */
export interface PreparedPrefill {
  readonly args: readonly string[]
  /**
   * Null when the command was rejected at once, so there is nothing to feed or cancel.
   */
  readonly start: (options: Omit<PrefillOptions, "command">) => CommandPrefill | null
}

const POWERSHELLS: ReadonlySet<string> = new Set(["powershell", "pwsh"])
/** They would run each pasted line. */
const WITHOUT_PASTE: ReadonlySet<string> = new Set([
  "ash",
  "busybox",
  "cmd",
  "csh",
  "dash",
  "ksh",
  "mksh",
  "tcsh"
])

export async function preparePrefill(command: string, shell: string): Promise<PreparedPrefill> {
  if (POWERSHELLS.has(shellExecutableName(shell))) return preparePowerShellPrefill(command)
  // "sh" is a link to one or the other.
  const program = shellExecutableName(await realpath(shell))
  // The link's target gives the name, but the macOS check gets the path as it was chosen.
  const isUnsupported = WITHOUT_PASTE.has(program) || (await isMacOsLegacyPosixShell(shell))
  return {
    args: [],
    start(options) {
      if (!isUnsupported) return startPastePrefill({ ...options, command })
      // Refused only here, because before the start there is nobody to tell.
      options.onRejected({ command, reason: "bracketed-paste-unsupported" })
      return null
    }
  }
}
