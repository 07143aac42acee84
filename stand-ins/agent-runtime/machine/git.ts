import { execFile } from "node:child_process"
import { promisify } from "node:util"

const run = promisify(execFile)

/** Long enough for a large repository on a slow disk. */
const TIMEOUT_MS = 30_000

/** What git prints, without the last line's end. Rejects with git's own words. */
export async function git(cwd: string, ...args: readonly string[]): Promise<string> {
  try {
    const { stdout } = await run("git", args, {
      cwd,
      timeout: TIMEOUT_MS,
      maxBuffer: 64 * 1024 * 1024,
      // A question for a password would wait for ever.
      env: { ...process.env, GIT_TERMINAL_PROMPT: "0", GIT_OPTIONAL_LOCKS: "0", LC_ALL: "C" }
    })
    return stdout.trimEnd()
  } catch (error) {
    const stderr = error instanceof Error && "stderr" in error ? String(error.stderr).trim() : ""
    throw new Error(stderr || (error instanceof Error ? error.message : "git has failed"), {
      cause: error
    })
  }
}
