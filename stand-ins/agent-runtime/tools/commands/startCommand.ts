import { spawn } from "node:child_process"
import { once } from "node:events"
import type { Readable, Writable } from "node:stream"
import { setTimeout as wait } from "node:timers/promises"
import { processGuard } from "./ProcessGuard.ts"

export interface RunningCommand {
  readonly stdout: Readable
  readonly stderr: Readable
  /** Resolves when it has ended with all that it started, and everything it printed was read. */
  readonly ended: Promise<CommandEnd>
  /** Asks it to end, and then makes it. */
  readonly stop: () => Promise<void>
}

export interface CommandEnd {
  /** Absent when a signal has ended it. */
  readonly exitCode: number | undefined
  readonly signal: string | undefined
}

/** How long a command may take to tidy up. */
const graceMs = 2_000
/** How long its output may stay open after it has ended: something it left behind holds it. */
const leftoverMs = 3_000

/** Runs a line of shell in a group of its own, so that it ends with all that it started. */
export async function startCommand(
  command: string,
  cwd: string,
  env: Readonly<Record<string, string>> = {}
): Promise<RunningCommand> {
  // It waits for one line: by then the guard knows of it.
  const child = spawn("/bin/sh", ["-c", `read -r _ <&3 && exec 3<&- && exec sh -c "$0"`, command], {
    cwd,
    env: { ...process.env, ...env },
    detached: true,
    stdio: ["ignore", "pipe", "pipe", "pipe"]
  })
  await once(child, "spawn")
  const group = -child.pid!
  const stopWatching = processGuard.watch(group)
  const [, stdout, stderr, go] = child.stdio as unknown as [null, Readable, Readable, Writable]
  go.on("error", () => {})
  go.end("\n")

  const signalGroup = (signal: NodeJS.Signals): void => {
    try {
      process.kill(group, signal)
    } catch {
      // Nobody is left.
    }
  }
  const ended = (async (): Promise<CommandEnd> => {
    const closed = once(child, "close")
    const [exitCode, signal] = (await once(child, "exit")) as [number | null, string | null]
    signalGroup("SIGTERM")
    await Promise.race([closed, wait(leftoverMs, undefined, { ref: false })])
    signalGroup("SIGKILL")
    stdout.destroy()
    stderr.destroy()
    stopWatching()
    return { exitCode: exitCode ?? undefined, signal: signal ?? undefined }
  })()
  return {
    stdout,
    stderr,
    ended,
    async stop() {
      signalGroup("SIGTERM")
      await Promise.race([ended, wait(graceMs, undefined, { ref: false })])
      signalGroup("SIGKILL")
      await ended
    }
  }
}
