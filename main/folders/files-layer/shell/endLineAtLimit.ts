import { type Command, defineCommand } from "just-bash"

/** Of a command that has reached a limit, as the emulator's own end with it. */
export const LIMIT_EXIT_CODE = 126

/**
 * A command that can't go through all of its input says so, and the line would go on with half a result:
 * `awk 1 a > b; mv b a` would cut the file off. So the line ends there, as it does with most limits of the
 * emulator.
 */
export function endLineAtLimit(signal: AbortSignal) {
  const ending = new AbortController()
  const reasons: string[] = []
  return {
    /** Ends the line, also when it is stopped. */
    signal: AbortSignal.any([signal, ending.signal]),
    /** What is to be said of it afterwards. */
    reasons,
    watch: (command: Command): Command =>
      defineCommand(command.name, async (args, context) => {
        const result = await command.execute(args, context)
        const { exitCode, stderr } = result
        if (
          exitCode === LIMIT_EXIT_CODE &&
          stderr.includes(" limit exceeded") &&
          !ending.signal.aborted
        ) {
          reasons.push(stderr.trimEnd(), "bash: stopped there, as all else would go on with a part")
          ending.abort()
        }
        return result
      })
  }
}
