import { existsSync, statSync } from "node:fs"
import { cp, mkdtemp, rm, symlink, writeFile } from "node:fs/promises"
import { tmpdir } from "node:os"
import { delimiter, join } from "node:path"
import { startCommand } from "../../tools/commands/startCommand.ts"

const patienceMs = 10_000
const largestBytes = 100 * 1024 * 1024

/** A copy of the folder in which the agent tries what it has in mind, before it touches the real one. */
export class TrialCopy implements AsyncDisposable {
  readonly #folder: string

  private constructor(folder: string) {
    this.#folder = folder
  }

  /** Gives none of a folder that is too large to copy for this. */
  static async make(cwd: string, files: readonly string[]): Promise<TrialCopy | undefined> {
    // Git also lists what was deleted.
    const sizes = files.map((file) => statSync(join(cwd, file), { throwIfNoEntry: false })?.size)
    if (sizes.reduce<number>((sum, size = 0) => sum + size, 0) > largestBytes) return undefined
    const copy = new TrialCopy(await mkdtemp(join(tmpdir(), "oska-trial-")))
    try {
      for (const [index, file] of files.entries()) {
        if (sizes[index] !== undefined) await cp(join(cwd, file), join(copy.#folder, file))
      }
      const modules = join(cwd, "node_modules")
      if (existsSync(modules)) await symlink(modules, join(copy.#folder, "node_modules"))
      return copy
    } catch (error) {
      await copy[Symbol.asyncDispose]()
      throw error
    }
  }

  async write(file: string, text: string): Promise<void> {
    await writeFile(join(this.#folder, file), text)
  }

  /** How many tests fail. */
  async countFailures(testCommand: string, signal: AbortSignal): Promise<number> {
    signal.throwIfAborted()
    const path = [join(this.#folder, "node_modules/.bin"), process.env["PATH"]].join(delimiter)
    const command = await startCommand(testCommand, this.#folder, { PATH: path })
    const stop = (): void => void command.stop()
    const timer = setTimeout(stop, patienceMs)
    signal.addEventListener("abort", stop)
    let printed = ""
    command.stdout.on("data", (bytes: Buffer) => (printed = (printed + bytes).slice(-10_000)))
    command.stderr.resume()
    const { exitCode } = await command.ended
    clearTimeout(timer)
    signal.removeEventListener("abort", stop)
    signal.throwIfAborted()
    return exitCode === 0 ? 0 : readFailureCount(printed)
  }

  async [Symbol.asyncDispose](): Promise<void> {
    await rm(this.#folder, { recursive: true, force: true })
  }
}

/** As test runners say it at the end: "fail 2", "2 failed". */
function readFailureCount(printed: string): number {
  const counts = [...printed.matchAll(/\bfail (\d+)\b|\b(\d+) fail(?:ed|ing)\b/g)]
  const last = counts.at(-1)
  return last ? Number(last[1] ?? last[2]) : Infinity
}
