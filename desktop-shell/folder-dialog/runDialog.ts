import { spawn } from "node:child_process"
import { once } from "node:events"
import { homedir } from "node:os"
import { text } from "node:stream/consumers"
import type { DialogProgram } from "./dialogPrograms.ts"

/** What all of these programs end with when the user picks none. */
const cancelled = 1

/** Null when the user picks none, false when the program is not there or does not work. */
export async function runDialog({
  command,
  args,
  env
}: DialogProgram): Promise<string | null | false> {
  const dialog = spawn(command, args, {
    cwd: homedir(),
    env: env ?? process.env,
    stdio: ["ignore", "pipe", "ignore"]
  })
  try {
    const [output, [exitCode]] = await Promise.all([text(dialog.stdout), once(dialog, "close")])
    // The name of a folder may itself end with a line break.
    if (exitCode === 0) return output.replace(/\r?\n$/, "")
    return exitCode === cancelled && null
  } catch {
    return false
  }
}
