import { readCommand, type Command } from "../../../base/app/index.ts"

export interface RuntimeCommand extends Command {
  /** The folder to start in; without one, the app's own. */
  readonly cwd?: string | undefined
  readonly env?: NodeJS.ProcessEnv | undefined
}

/** The program that the user has chosen, or the one that `OSKA_AGENT_RUNTIME` names. */
export const readRuntimeCommand = (env: NodeJS.ProcessEnv, chosen = ""): RuntimeCommand | null =>
  readCommand(chosen) ?? readCommand(env["OSKA_AGENT_RUNTIME"])
