/**
 * The beginning that can be allowed for all such commands: "git commit" of "git commit -m x".
 * Only where it says what happens: "rm", "sh" or "node" may do anything.
 */
export function findCommandPrefix(command: string): string | undefined {
  if (!isSingleCommand(command)) return undefined
  return /^(?:(?:npm|pnpm|yarn|bun) run [\w:.-]+|(?:cargo|git|go|npm|pnpm|yarn) [a-z][\w-]*)(?= |$)/.exec(
    command
  )?.[0]
}

/** Whether a command begins with these words and does nothing after them but take arguments. */
export const beginsWith = (command: string, prefix: string): boolean =>
  command === prefix || (command.startsWith(`${prefix} `) && isSingleCommand(command))

/** Looks at the folder or runs its tests. The forms are narrow: an argument can turn a look into a change. */
export const isHarmlessCommand = (command: string): boolean =>
  harmless.some((form) => form.test(command))

const harmless = [
  /^(?:ls|pwd)$/,
  /^git (?:status|diff|log|show)(?: (?:--short|--stat|--oneline|--cached|-\d+|HEAD))*$/,
  /^(?:npm|pnpm|yarn) (?:run )?test(?: --silent)?$/,
  /^node --test(?: (?!-|\/|\S*\.\.)[\w./-]+)*$/
]

/** Anything by which a shell would begin another command, or write to a file. */
const isSingleCommand = (command: string): boolean => !/[;&|<>`$()\n\r\\]/.test(command)
