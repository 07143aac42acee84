import { spawn } from "node:child_process"
import { homedir } from "node:os"
import { basename } from "node:path"
import type { Environment } from "./mergeProcessEnv.ts"
import {
  ENVIRONMENT_MARKER_BUFFER,
  parseUserShellEnvironment,
  UserShellEnvironmentProbeError
} from "./parseUserShellEnvironment.ts"

export interface ProbeOptions {
  readonly shell: string
  readonly env: Environment
  readonly timeLimitMs?: number
}

const TIME_LIMIT_MS = 10_000
/** An environment has a few thousand bytes. A profile that prints without end is not waited for. */
const MAX_OUTPUT_BYTES = 8 * 1024 * 1024

/**
 * Many set their variables in files that only an interactive shell reads. Some of these files need a
 * terminal, and then the login files alone must do.
 */
const LOGIN_FLAGS = [
  ["-l", "-i", "-c"],
  ["-l", "-c"]
]
/** They take a quoted word for a text, unless this stands before it. */
const CALL_SIGNS: Readonly<Record<string, string>> = { nu: "^", pwsh: "& " }

/** How long the output of a shell may stay open once the shell has ended: something else holds it. */
const LAST_OUTPUT_MS = 250

/** Prints the marker and all variables, parted by NUL. Has no character that a shell sees in quotes. */
const PRINT_ENVIRONMENT =
  "process.stdout.write(Buffer.concat([Buffer.from(process.argv[1],`base64`)," +
  "Buffer.from(Object.entries(process.env).map((entry)=>entry.join(`=`)).join(String.fromCharCode(0)))]))"

/** The variables of a new login shell. */
export async function probeLoginShell(options: ProbeOptions): Promise<Record<string, string>> {
  // These take "-l" only alone.
  const isCsh = /^t?csh$/.test(basename(options.shell))
  let failure: unknown
  for (const flags of isCsh ? [["-c"]] : LOGIN_FLAGS) {
    try {
      return parseUserShellEnvironment(await readOutput(options, flags))
    } catch (error) {
      failure = error
    }
  }
  throw failure
}

function readOutput(
  { shell, env, timeLimitMs = TIME_LIMIT_MS }: ProbeOptions,
  flags: readonly string[]
): Promise<Buffer> {
  const marker = ENVIRONMENT_MARKER_BUFFER.toString("base64")
  const words = [process.execPath, "-e", PRINT_ENVIRONMENT, marker].map(quote)
  const command = `${CALL_SIGNS[basename(shell)] ?? ""}${words.join(" ")}`
  // A session of its own: the shell finds no terminal to take over or to wait for. Without input, a
  // profile that asks a question goes on at once.
  const child = spawn(shell, [...flags, command], {
    cwd: homedir(),
    env,
    detached: true,
    stdio: ["ignore", "pipe", "ignore"]
  })
  const killAll = (): void => {
    try {
      if (child.pid !== undefined) process.kill(-child.pid, "SIGKILL")
    } catch {
      // All have ended.
    }
  }
  const timer = setTimeout(killAll, timeLimitMs)
  return new Promise<Buffer>((resolve, reject) => {
    const pieces: Buffer[] = []
    let length = 0
    child.stdout.on("data", (piece: Buffer) => {
      pieces.push(piece)
      length += piece.length
      if (length <= MAX_OUTPUT_BYTES) return
      reject(
        new UserShellEnvironmentProbeError({
          reason: "too-long",
          message: "User shell printed too much"
        })
      )
      killAll()
    })
    child.on("error", ({ message }) =>
      reject(new UserShellEnvironmentProbeError({ reason: "no-start", message }))
    )
    const finish = (): void => resolve(Buffer.concat(pieces))
    child.on("exit", () => {
      killAll()
      setTimeout(finish, LAST_OUTPUT_MS).unref()
    })
    child.on("close", finish)
  }).finally(() => {
    clearTimeout(timer)
    killAll()
  })
}

const quote = (word: string): string => `'${word.replaceAll("'", `'\\''`)}'`
