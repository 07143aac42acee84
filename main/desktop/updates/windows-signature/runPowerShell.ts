/*
 * Starts one program with a command's arguments and environment, and turns each way it can end
 * into a plain value, so callers get a result where they might expect a rejection. What execFile
 * reports goes to classifyEnd, which looks for a timeout first, then for a failed start, and takes
 * the rest as an exit.
 */
import { execFile, type ExecFileException } from "node:child_process"
import type { PowerShellCommand } from "./authenticodeCommand.ts"

export type RunResult =
  | { readonly type: "timed-out" }
  | { readonly type: "spawn-failed"; readonly error: Error }
  | {
      readonly type: "exited"
      /** Null when the process ended without one. */
      readonly exitCode: number | null
      readonly stdout: string
      readonly stderr: string
    }

/** A cold start beside a virus scanner takes several seconds. */
export const TIMEOUT_MS = 30_000

export function runPowerShell(
  { file, args, env }: PowerShellCommand,
  timeout = TIMEOUT_MS
): Promise<RunResult> {
  return new Promise((resolve) => {
    const options = { env, encoding: "utf8", windowsHide: true, timeout } as const
    try {
      execFile(file, args, options, (error, stdout, stderr) =>
        resolve(classifyEnd(error, stdout, stderr))
      )
    } catch (error) {
      // execFile may also throw at once, as for an argument of the wrong type.
      resolve({ type: "spawn-failed", error: error as Error })
    }
  })
}

function classifyEnd(error: ExecFileException | null, stdout: string, stderr: string): RunResult {
  if (!error) return { type: "exited", exitCode: 0, stdout, stderr }
  const code: unknown = error.code
  // A string code marks an error that Node reports itself, such as output over maxBuffer, so it
  // isn't taken for a timeout.
  if (error.killed && typeof code !== "string") return { type: "timed-out" }
  if ("syscall" in error && String(error.syscall).startsWith("spawn")) {
    return { type: "spawn-failed", error }
  }
  return {
    type: "exited",
    exitCode: typeof code === "number" ? code : null,
    stdout,
    // It ran, but nobody read on, such as when it said too much.
    stderr: typeof code === "string" ? `${stderr}${error.message}` : stderr
  }
}
