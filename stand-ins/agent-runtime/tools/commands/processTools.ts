/*
 * Lets an agent start a shell command that outlives the tool call, then read its latest output or
 * stop it by id. Starting puts the process into the turn's `backgroundProcesses`; reading and
 * stopping look it up there when they run, so an unknown id fails only then.
 */
import { ToolFailed, type Tool } from "../Tool.ts"
import type { TurnHost } from "../TurnHost.ts"
import { BackgroundProcess } from "./BackgroundProcess.ts"

interface ProcessInput {
  readonly process_id: string
}

/** Gives the process, which goes on. */
export const startProcess: Tool<{ readonly command: string }, BackgroundProcess> = {
  name: "process.start",
  kind: "background_process",
  prepare({ command }, { turn }) {
    if (!turn.settings.enable_background_processes) {
      throw new ToolFailed("The settings of this machine allow no background processes.")
    }
    return {
      access: { kind: "command", command },
      display: { summary: `Start ${command}`, content: command },
      async run() {
        const process = await BackgroundProcess.start(command, turn.cwd)
        // Added only after the start has succeeded, so a failed one leaves no entry behind.
        turn.backgroundProcesses.add(process)
        return { value: process, output: { process_id: process.processId } }
      }
    }
  }
}

/** Gives what the process has printed last, once it has printed anything or has ended. */
export const readProcess: Tool<ProcessInput, string> = {
  name: "process.read",
  kind: "process",
  prepare: (input, { turn }) => ({
    access: { kind: "none" },
    display: { summary: "Read what a process printed" },
    async run() {
      // `cursor` is ignored when reading from the end. If something was already printed, the page
      // of at most 8,000 bytes comes at once; otherwise the call waits up to 10 seconds for a
      // first byte, the process's end or the turn's signal, and the text may be empty.
      const page = await findProcess(input, turn).readOutput(
        { fromEnd: true, cursor: 0, maxBytes: 8_000, waitMs: 10_000 },
        turn.signal
      )
      const text = Buffer.from(page.outputBase64, "base64").toString()
      return { value: text, outputText: text }
    }
  })
}

export const stopProcess: Tool<ProcessInput, void> = {
  name: "process.stop",
  kind: "process",
  prepare: (input, { turn }) => ({
    access: { kind: "none" },
    display: { summary: "Stop a process" },
    async run() {
      await findProcess(input, turn).stop()
      return { value: undefined }
    }
  })
}

function findProcess({ process_id: id }: ProcessInput, turn: TurnHost): BackgroundProcess {
  const process = turn.backgroundProcesses.list().find(({ processId }) => processId === id)
  if (!process) throw new ToolFailed("There is no such process.")
  return process
}
