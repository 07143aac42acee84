/*
 * Runs a line of shell in the session's folder and tells how it went. The streams from
 * `startCommand` flow into a `CommandOutput`, while `run` waits in one place, on `running.ended`.
 * A flood, the timeout and an abort all go through `stop`, which ends the command and so lets that
 * wait finish. A bad exit or a forced stop comes back as `failure` beside the output, whereas an
 * abort throws.
 */
import { join } from "node:path"
import type { Tool } from "../Tool.ts"
import { CommandOutput } from "./CommandOutput.ts"
import { startCommand, type CommandEnd } from "./startCommand.ts"

export interface CommandInput {
  readonly command: string
  /** What it is for, in a few words. */
  readonly description?: string
  readonly timeoutMs?: number
}

export interface CommandValue {
  /** Absent when a signal has ended it. */
  readonly exitCode: number | undefined
  readonly stdout: string
  readonly stderr: string
}

const defaultTimeoutMs = 120_000

export const runCommand: Tool<CommandInput, CommandValue> = {
  name: "run_command",
  kind: "shell",
  prepare: ({ command, description, timeoutMs = defaultTimeoutMs }, { turn }) => ({
    access: { kind: "command", command },
    display: { summary: description ?? command, content: command },
    async run(effect) {
      const running = await startCommand(command, turn.cwd)
      let trouble: string | undefined
      // The first reason stays: a timeout that fires while a flood is being stopped does not
      // replace its words. Nobody awaits the stop here, since `running.ended` resolves once it has
      // worked.
      const stop = (reason?: string): void => {
        trouble ??= reason
        void running.stop()
      }
      const output = new CommandOutput({
        effect,
        path: join(turn.resultsFolder, `${effect.toolCallId}.txt`),
        signal: turn.signal,
        onFlood: () => stop("It printed without end and was stopped.")
      })
      output.follow(running.stdout, output.stdout)
      output.follow(running.stderr, output.stderr)
      const timer = setTimeout(
        () => stop(`It was still running after ${timeoutMs / 1_000} seconds and was stopped.`),
        timeoutMs
      )
      const interrupt = (): void => stop()
      turn.signal.addEventListener("abort", interrupt)
      // A signal that was aborted while the command was starting fires no event any more, so the
      // listener alone would miss it.
      if (turn.signal.aborted) interrupt()
      const end = await running.ended
      clearTimeout(timer)
      turn.signal.removeEventListener("abort", interrupt)
      const file = await output.end()
      turn.signal.throwIfAborted()

      // A reason from `stop` goes before the exit: a command that ran out of time would otherwise
      // be told as ended by SIGTERM.
      trouble ??= describeTrouble(end)
      const [stdout, stderr] = [output.stdout.toString(), output.stderr.toString()]
      return {
        value: { exitCode: end.exitCode, stdout, stderr },
        output: { stdout, stderr },
        // Both streams have it already.
        outputText: "",
        ...(file && { warnings: [`This is only a part of the output. All of it is in ${file}`] }),
        ...(trouble && { failure: `${output.all.toString()}\n${trouble}`.trim() })
      }
    }
  })
}

function describeTrouble({ exitCode, signal }: CommandEnd): string | undefined {
  if (exitCode === 0) return undefined
  return exitCode === undefined
    ? `It was ended by ${signal}.`
    : `It ended with exit code ${exitCode}.`
}
