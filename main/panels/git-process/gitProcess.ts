import { Effect, PlatformError } from "effect"
import { spawn, type ChildProcess } from "node:child_process"
import { dirname } from "node:path"
import { GitError } from "#shared/desktop/modules/index.ts"
import { waitAtMost } from "../../base/waits/index.ts"
import type { Environment } from "../../work/login-shell/index.ts"

export interface GitProcessResult {
  readonly exitCode: number
  readonly stdout: Buffer
  readonly stderr: Buffer
}

export interface GitProcessOptions {
  readonly environment: Environment
  readonly maxOutputBytes: number
  /** What it reads, if anything. */
  readonly input?: string | undefined
}

const MAX_ERROR_BYTES = 16 * 1024

const LAST_WORDS_MS = 250

/** Nothing that git reads changes meanwhile, so its end may be a hard one. */
const END_TIMEOUT = "2 seconds"

/** Runs git until its scope ends. */
export const gitProcess = (
  args: readonly string[],
  { environment, maxOutputBytes, input }: GitProcessOptions
) =>
  Effect.acquireRelease(
    Effect.try({ try: () => startGit(args, environment, input), catch: platformError }),
    endGit
  ).pipe(Effect.flatMap((git) => readResult(git, maxOutputBytes)))

function startGit(args: readonly string[], env: Environment, input = "") {
  const git = spawn("git", args, {
    // Windows looks for programs in the working folder first, and that could hold a "git.exe". A folder
    // that is gone would also look like a missing git.
    cwd: dirname(process.execPath),
    env,
    // A session without a terminal: nothing that git starts can ask a question there and wait.
    detached: process.platform !== "win32",
    windowsHide: true,
    stdio: ["pipe", "pipe", "pipe"]
  })
  // Where no more files can be opened it has no streams, and the next line fails. Nobody else would hear this.
  git.on("error", () => {})
  // It may end before it has read everything.
  git.stdin.on("error", () => {})
  git.stdin.end(input)
  return git
}

type GitChild = ReturnType<typeof startGit>

const readResult = (git: GitChild, maxOutputBytes: number) =>
  Effect.callback<GitProcessResult, GitError | PlatformError.PlatformError>((resume) => {
    const output: Buffer[] = []
    const errors: Buffer[] = []
    let outputBytes = 0
    let errorBytes = 0
    git.stdout.on("data", (piece: Buffer) => {
      outputBytes += piece.length
      if (outputBytes <= maxOutputBytes) output.push(piece)
      else resume(Effect.fail(new GitError({ code: "output_too_large" })))
    })
    git.stderr.on("data", (piece: Buffer) => {
      if (errorBytes < MAX_ERROR_BYTES) errors.push(piece)
      errorBytes += piece.length
    })
    git.once("error", (error) => resume(Effect.fail(platformError(error))))
    const hasPrinted = new Promise((resolve) => git.stdout.once("end", resolve))
    const hasComplained = new Promise((resolve) => git.stderr.once("end", resolve))
    git.once("exit", async (exitCode, signal) => {
      await hasPrinted
      // Something that git has started may hold its errors open for long.
      if (exitCode !== 0) await waitAtMost(LAST_WORDS_MS, hasComplained)
      const result = { stdout: Buffer.concat(output), stderr: Buffer.concat(errors) }
      const isKilled = exitCode === null
      resume(
        isKilled
          ? Effect.fail(platformError(new Error(`Git was ended by ${signal}`)))
          : Effect.succeed({ exitCode, ...result })
      )
    })
  })

const hasEnded = ({ pid, exitCode, signalCode }: ChildProcess): boolean =>
  pid === undefined || exitCode !== null || signalCode !== null

const endGit = (git: GitChild) =>
  Effect.callback<void>((resume) => {
    const finish = () => {
      git.stdout.destroy()
      git.stderr.destroy()
      resume(Effect.void)
    }
    if (hasEnded(git)) finish()
    else killTree(git.once("exit", finish))
    // Whoever waits for a disk that is gone does not even hear this.
  }).pipe(Effect.timeoutOption(END_TIMEOUT))

/** With all that it has started. */
function killTree(git: ChildProcess): void {
  try {
    if (process.platform === "win32") git.kill("SIGKILL")
    else process.kill(-git.pid!, "SIGKILL")
  } catch {
    // It ends just now.
  }
}

const platformError = (cause: unknown): PlatformError.PlatformError =>
  PlatformError.systemError({
    _tag: (cause as NodeJS.ErrnoException).code === "ENOENT" ? "NotFound" : "Unknown",
    module: "git",
    method: "spawn",
    cause
  })
