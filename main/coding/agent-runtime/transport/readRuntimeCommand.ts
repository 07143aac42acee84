export interface RuntimeCommand {
  readonly program: string
  readonly args: readonly string[]
  /** The folder to start in; without one, the app's own. */
  readonly cwd?: string | undefined
  readonly env?: NodeJS.ProcessEnv | undefined
}

/** What `OSKA_AGENT_RUNTIME` names: a program and its arguments, those with blanks in quotes. */
export function readRuntimeCommand(env: NodeJS.ProcessEnv): RuntimeCommand | null {
  const words = (env["OSKA_AGENT_RUNTIME"] ?? "").matchAll(/"([^"]*)"|'([^']*)'|\S+/g)
  const [program, ...args] = [...words].map(([word, double, single]) => double ?? single ?? word)
  return program ? { program, args } : null
}
