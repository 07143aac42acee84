import { type Command, defineCommand } from "just-bash"
import { createNamedCommand } from "./createNamedCommand.ts"

/**
 * The emulator's `tr` takes "\0" for the digit: `tr -d '\000'` would take every zero out of a text. It gets
 * the characters themselves.
 */
export function createTranslateCommand(): Command {
  const original = createNamedCommand("tr")
  return defineCommand("tr", (args, context) => original.execute(args.map(readOctals), context))
}

function readOctals(set: string): string {
  return set.replace(/\\(?:([0-3]?[0-7]{1,2})|[^])/g, (piece, digits?: string) => {
    if (digits === undefined) return piece
    const letter = String.fromCharCode(Number.parseInt(digits, 8))
    // These would mean something else.
    return /[\\[\]-]/.test(letter) ? `\\${letter}` : letter
  })
}
