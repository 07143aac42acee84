/*
 * Wraps the built-in `paste` so that backslash escapes in a delimiter list become the characters
 * themselves before it runs; other words pass as they are.
 */
import { type Command, defineCommand } from "just-bash"
import { createNamedCommand } from "./createNamedCommand.ts"

const ESCAPES: Readonly<Record<string, string>> = { t: "\t", n: "\n", "0": "", "\\": "\\" }

/** The emulator's `paste`, which with `-d '\t'` would write a backslash. */
export function createPasteCommand(): Command {
  const original = createNamedCommand("paste")
  return defineCommand("paste", (args, context) => {
    const read = args.map((word, index) => {
      const isDelimiter =
        /^(?:-s?d.|--delimiters=)/.test(word) || /^-s?d$/.test(args[index - 1] ?? "")
      // `\t` becomes a tab, while an escape without an entry, such as `\x`, keeps its backslash.
      return isDelimiter
        ? word.replaceAll(/\\(.)/g, (escape, letter: string) => ESCAPES[letter] ?? escape)
        : word
    })
    return original.execute(read, context)
  })
}
