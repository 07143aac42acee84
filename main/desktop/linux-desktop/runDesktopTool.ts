/*
 * Starts a program as a scoped resource and gives its exit code, or fails when it can't start or
 * takes longer than ten seconds. The child belongs to the caller's scope, and closing that scope
 * stops it if it still runs.
 */
import { Effect, PlatformError } from "effect"
import { spawn, type ChildProcess } from "node:child_process"

const COMMAND_TIMEOUT = "10 seconds"
const COMMAND_FORCE_KILL_AFTER = 2000

/** The exit code of one of the desktop's own tools, whose output nobody reads. */
export const runDesktopTool = (command: string, args: readonly string[], env: NodeJS.ProcessEnv) =>
  Effect.acquireRelease(
    Effect.sync(() => spawn(command, args, { env: { ...process.env, ...env }, stdio: "ignore" })),
    (tool) => Effect.sync(() => stop(tool))
  ).pipe(Effect.flatMap(exitCodeOf), Effect.timeout(COMMAND_TIMEOUT))

const exitCodeOf = (tool: ChildProcess) =>
  Effect.callback<number, PlatformError.PlatformError>((resume) => {
    // The code is null when a signal ended the tool, which counts as a failure with 1.
    tool.once("exit", (code) => resume(Effect.succeed(code ?? 1)))
    tool.once("error", (cause: NodeJS.ErrnoException) => {
      const error = PlatformError.systemError({
        _tag: cause.code === "ENOENT" ? "NotFound" : "Unknown",
        module: "Command",
        method: "spawn",
        pathOrDescriptor: tool.spawnfile,
        cause
      })
      resume(Effect.fail(error))
    })
  })

function stop(tool: ChildProcess): void {
  // Without a signal sent, as for a tool that never started, there is no exit to wait for.
  if (tool.exitCode !== null || !tool.kill()) return
  const timer = setTimeout(() => tool.kill("SIGKILL"), COMMAND_FORCE_KILL_AFTER)
  tool.once("exit", () => clearTimeout(timer))
}
