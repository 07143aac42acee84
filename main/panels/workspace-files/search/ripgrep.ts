import { spawn } from "node:child_process"
import { once } from "node:events"
import type { Readable } from "node:stream"
import { FilesError } from "#shared/desktop/modules/index.ts"

/** What git ignores is not searched either. */
const ARGS = [
  "--no-config",
  "--no-messages",
  "--hidden",
  "--path-separator=/",
  "--glob=!.git",
  "--glob=!node_modules"
]

/** Searches a folder, and stops when `read` has enough of the output. */
export async function ripgrep<Result>(
  folder: string,
  args: readonly string[],
  signal: AbortSignal,
  read: (output: Readable) => Promise<Result>
): Promise<Result> {
  const program = await findProgram()
  const search = spawn(program, [...ARGS, ...args], {
    cwd: folder,
    signal,
    killSignal: "SIGKILL",
    stdio: ["ignore", "pipe", "ignore"],
    windowsHide: true
  })
  // Stopping it is an error as well.
  search.on("error", () => {})
  try {
    await once(search, "spawn")
    return await read(search.stdout)
  } catch (error) {
    throw signal.aborted ? error : new FilesError({ code: "search_unavailable" })
  } finally {
    search.kill("SIGKILL")
  }
}

async function findProgram(): Promise<string> {
  try {
    const { rgPath } = await import("@vscode/ripgrep")
    return rgPath
  } catch {
    // There is none for this machine.
    throw new FilesError({ code: "search_unavailable" })
  }
}
