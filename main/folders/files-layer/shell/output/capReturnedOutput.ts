import { FOLDER_SHELL_LIMITS } from "../../limits/folderShellLimits.ts"
import { type CommandResult, complain } from "./CommandResult.ts"

/** A part of an output could pass for all of it, so the assistant gets all or nothing. */
export function capReturnedOutput(result: CommandResult): CommandResult {
  const limit = FOLDER_SHELL_LIMITS.maxReturnedOutputBytes
  if (result.stdout.length + result.stderr.length <= limit) return result
  return complain("bash", `total output size exceeded (>${limit} bytes)`, 126)
}
