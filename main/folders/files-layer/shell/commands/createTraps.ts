import { type Command, defineCommand, parse, serialize } from "just-bash"
import { complain } from "../output/CommandResult.ts"

export interface Traps {
  readonly command: Command
  /** What is left to run when a command line has ended, with the functions that it has defined. Once. */
  readonly takeExitLine: (commandLine: string, exitCode: number) => string | null
}

/** No signal ever reaches the emulated shell, so lines for these are never run. */
const SIGNALS =
  /^(?:SIG)?(?:HUP|INT|QUIT|TERM|PIPE|USR1|USR2|ALRM|TSTP|TTIN|TTOU|CONT|WINCH|CHLD)$/i
const END = /^(?:EXIT|0)$/i

/** The emulator has no `trap`, and what a line was to clean up would stay. */
export function createTraps(): Traps {
  let exitLine: string | null = null
  return {
    command: defineCommand("trap", async (args) => {
      const [line, ...events] = args[0] === "--" ? args.slice(1) : args
      if (line === undefined || line === "-p") {
        const stdout =
          exitLine === null ? "" : `trap -- '${exitLine.replaceAll("'", "'\\''")}' EXIT\n`
        return { stdout, stderr: "", exitCode: 0 }
      }
      const isReset = events.length === 0 || line === "-"
      const named = events.length === 0 ? [line] : events
      const unknown = named.find((event) => !END.test(event) && !SIGNALS.test(event))
      if (unknown !== undefined) {
        return complain("trap", `${unknown}: this shell only has EXIT, and signals that never come`)
      }
      if (named.some((event) => END.test(event))) exitLine = isReset || line === "" ? null : line
      return { stdout: "", stderr: "", exitCode: 0 }
    }),
    takeExitLine(commandLine, exitCode) {
      const line = exitLine
      exitLine = null
      if (line === null) return null
      const script = parse(commandLine)
      const functions = script.statements.filter(({ pipelines }) =>
        pipelines.some(({ commands }) => commands.some(({ type }) => type === "FunctionDef"))
      )
      const definitions = serialize({ ...script, statements: functions })
      // The line may ask for "$?".
      return `${definitions}\n(exit ${exitCode})\n${line}`
    }
  }
}
