import { type Command, defineCommand } from "just-bash"
import { createNamedCommand } from "./createNamedCommand.ts"
import { knowLetters } from "./knowLetters.ts"

export type GrepName = "grep" | "egrep" | "fgrep"

/** Nobody writes these letters. The lower half of each is the sign that it stands for. */
const FIRST_DISGUISE = 0xee00
const DISGUISES = /[\uee2a\uee2e\uee3f\uee5b]/g

const OPTION_WITH_VALUE = /^(?:-[emABC]|-[a-zA-Z]*f|--file)$/
const PATTERN_OPTION = /^(?:-e|-[a-zA-Z]*f.*|--file(?:=.*)?)$/
const RECURSIVE_OPTION = /^(?:-[a-zA-Z]*[rR][a-zA-Z]*|--recursive)$/
const NAME_FILTER = /^(--(?:include|exclude|exclude-dir)=)(.*)$/s

/**
 * The emulator's `grep`. In folders it passes over hidden files, without a folder it reads its input instead
 * of all, and it takes a file named "[id].ts" for a pattern: each time it would say that there is nothing.
 * So it gets names in which the signs that mislead it are disguised.
 */
export function createGrepCommand(name: GrepName): Command {
  const original = createNamedCommand(name)
  return defineCommand(name, async (args, context) => {
    const isPlain = name === "fgrep" || args.some((word) => /^-[a-zA-Z]*F|^--fixed/.test(word))
    const known = args
      .filter((argument) => !/^(?:--colou?r(?:=.*)?|-[sIa]+)$/.test(argument))
      .map((argument) => (isPlain ? argument : knowLetters(argument)))
    const { stdout, stderr, ...result } = await original.execute(disguiseNames(known), context)
    return { ...result, stdout: undisguise(stdout), stderr: undisguise(stderr) }
  })
}

function disguiseNames(args: readonly string[]): string[] {
  const disguised: string[] = []
  let hasPattern = args.some((argument) => PATTERN_OPTION.test(argument))
  let isRecursive = false
  let hasFiles = false
  let areOptionsOver = false
  for (let index = 0; index < args.length; index++) {
    const argument = args[index] ?? ""
    const isOption = !areOptionsOver && argument.startsWith("-") && argument !== "-"
    if (isOption) {
      const [, filter, pattern = ""] = NAME_FILTER.exec(argument) ?? []
      disguised.push(filter === undefined ? argument : filter + disguiseDots(pattern))
      if (argument === "--") areOptionsOver = true
      if (RECURSIVE_OPTION.test(argument)) isRecursive = true
      const value = OPTION_WITH_VALUE.test(argument) ? args[index + 1] : undefined
      if (value === undefined) continue
      disguised.push(value)
      index++
    } else if (hasPattern) {
      hasFiles = true
      disguised.push(argument === "-" ? argument : disguise(argument))
    } else {
      hasPattern = true
      disguised.push(argument)
    }
  }
  // Without a folder the names are those in the working folder, and don't begin with ".//".
  return isRecursive && hasPattern && !hasFiles ? [...disguised, "."] : disguised
}

/** For a path, or a name in a folder that is searched. */
export function disguise(path: string): string {
  return disguiseDots(path.replace(/(?<=.)\/+$/, "")).replace(/[*?[]/g, toDisguise)
}

function disguiseDots(path: string): string {
  return path.replace(/(?<=^|\/)\./g, toDisguise)
}

export function undisguise(text: string): string {
  return text.replace(DISGUISES, (letter) =>
    String.fromCharCode(letter.charCodeAt(0) - FIRST_DISGUISE)
  )
}

function toDisguise(sign: string): string {
  return String.fromCharCode(FIRST_DISGUISE + sign.charCodeAt(0))
}
