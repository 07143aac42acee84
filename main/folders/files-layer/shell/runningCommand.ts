import type { CommandContext } from "just-bash"
import { AsyncLocalStorage } from "node:async_hooks"
import { runAsCommand } from "../../folder-rules/index.ts"
import { lookBeforeChange } from "../pending/lookBeforeChange.ts"

/**
 * A command at work. The files leave the emulator's context behind, and what is bound to it. So they are
 * told separately for whom they work.
 */
export interface RunningCommand {
  readonly name: string
  /** Runs what it asks of the files. */
  readonly run: RunInside
}
type RunInside = <Value>(operation: () => Promise<Value>) => Promise<Value>

/** What these want to know of an entry, they want to know to change it. */
const CHANGING_COMMANDS: ReadonlySet<string> = new Set([
  "chmod",
  "cp",
  "mkdir",
  "mv",
  "rm",
  "rmdir",
  "split",
  "tar",
  "tee",
  "touch"
])

/** Commands run inside each other, and `xargs -P` side by side. */
const running = new AsyncLocalStorage<RunningCommand>()

export function readRunningCommand(): RunningCommand | undefined {
  return running.getStore()
}

/** Refusals of the files name the command. */
export function runCommand<Value>(
  name: string,
  { cwd }: Pick<CommandContext, "cwd">,
  run: () => Promise<Value>,
  /** More that is true while the files work for it. */
  around: RunInside = CHANGING_COMMANDS.has(name) ? lookBeforeChange : (operation) => operation()
): Promise<Value> {
  const command: RunningCommand = {
    name,
    run: (operation) => runAsCommand({ command: name, cwd }, () => around(operation))
  }
  return running.run(command, run)
}
