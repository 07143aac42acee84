/*
 * Builds one predicate from the words of a `find` expression by recursive descent. Each reader
 * handles one level and calls the next tighter one: comma, "-o", "-a", "!", then a single test,
 * action or bracket. All share `index`, which always points to the next unread word, so the
 * readers must run one after another. Nothing is tested while parsing; the predicates do that
 * later, joined by combine.
 */
import type { FindActions } from "./FindActions.ts"
import { FIND_FLAGS, FIND_TESTS, type TestTools } from "./findTests.ts"
import type { FoundEntry, Predicate } from "./FoundEntry.ts"
import { findExecEnd } from "./readFindOptions.ts"
import { toExtendedRegex } from "./toExtendedRegex.ts"

/** Tests and actions happen from left to right, as long as it matters what they say. */
export async function parseFindExpression(
  words: readonly string[],
  tools: TestTools,
  actions: FindActions
): Promise<Predicate> {
  let index = 0
  // Changed as the words are read, so "-regextype" holds only for the "-regex" words behind it.
  let hasExtendedRegex = false
  /** An action has taken the place of the printing. */
  let isSilent = false

  async function readList(): Promise<Predicate> {
    let before = await readOr()
    while (words[index] === ",") {
      // Both sides happen for every entry, and the answer of the right one counts.
      index++
      before = combine(before, await readOr(), () => true)
    }
    return before
  }

  async function readOr(): Promise<Predicate> {
    let before = await readAnd()
    while (words[index] === "-o" || words[index] === "-or") {
      index++
      before = combine(before, await readAnd(), (first) => !first)
    }
    return before
  }

  async function readAnd(): Promise<Predicate> {
    let before = await readNot()
    // Two tests side by side are joined without "-a". The words listed here belong to looser
    // levels and stay unread for them, ")" for the bracket that opened.
    while (index < words.length && !["-o", "-or", ",", ")"].includes(words[index] ?? "")) {
      if (words[index] === "-a" || words[index] === "-and") index++
      before = combine(before, await readNot(), (first) => first)
    }
    return before
  }

  async function readNot(): Promise<Predicate> {
    if (words[index] !== "!" && words[index] !== "-not") return readPrimary()
    index++
    // Calls itself, so "! ! -empty" works. It binds tighter than "-a": "! -empty -type f" turns
    // only "-empty" around.
    const inner = await readNot()
    return async (entry) => !(await inner(entry))
  }

  async function readPrimary(): Promise<Predicate> {
    const word = words[index++]
    if (word === undefined) throw new Error("the expression ends too early")
    if (word === "(") {
      const inner = await readList()
      if (words[index++] !== ")") throw new Error("a ( is never closed")
      return inner
    }
    if (word === "-regextype") {
      hasExtendedRegex = /^(?:posix-extended|posix-egrep|egrep)$/.test(readValue(word))
      return () => true
    }
    const test = lookUp(FIND_TESTS, word)
    if (test !== undefined) {
      const value = readValue(word)
      const isPlainRegex = /^-i?regex$/.test(word) && !hasExtendedRegex
      return test(isPlainRegex ? toExtendedRegex(value) : value, tools)
    }
    const flag = lookUp(FIND_FLAGS, word)
    if (flag !== undefined) return flag(tools)
    if (word === "-prune") return actions.prune
    if (word === "-quit") return actions.quit
    // From here on only actions remain that replace the printing; "-prune" and "-quit" returned
    // above and leave it in place.
    isSilent = true
    if (word === "-print") return actions.print("\n")
    if (word === "-print0") return actions.print("\0")
    if (word === "-printf") return actions.printFormat(readValue(word))
    if (word === "-delete") return actions.remove
    if (word === "-exec" || word === "-execdir") {
      const end = findExecEnd(words, index)
      const command = words.slice(index, end)
      // For "-exec rm {} +" the command is "rm {}", and the "{}" at its end is cut off before
      // runTogether gets it.
      const isTogether = words[end] === "+"
      index = end + 1
      if (command.length === 0) throw new Error(`${word} needs a command`)
      return isTogether
        ? actions.runTogether(command.slice(0, -1), word === "-execdir")
        : actions.run(command, word === "-execdir")
    }
    throw new Error(
      word.startsWith("-") ? `this shell has no '${word}'` : `paths must come first: '${word}'`
    )
  }

  function readValue(word: string): string {
    const value = words[index++]
    if (value === undefined) throw new Error(`${word} needs a value`)
    return value
  }

  if (words.length === 0) return actions.print("\n")
  const expression = await readList()
  // A ")" without its "(" ends up here, since readAnd stops before it and nobody takes it.
  if (index < words.length) throw new Error(`'${words[index]}' stands in the wrong place`)
  // The printing is joined to the expression as a whole, so "-name a -o -name b" prints what fits
  // either name.
  return isSilent ? expression : combine(expression, actions.print("\n"), (first) => first)
}

function combine(
  first: Predicate,
  second: Predicate,
  goesOn: (first: boolean) => boolean
): Predicate {
  return async (entry: FoundEntry) => {
    const answer = await first(entry)
    // When it does not go on, the second is not even called, so its actions do not happen for this
    // entry.
    return goesOn(answer) ? second(entry) : answer
  }
}

function lookUp<Value>(table: Readonly<Record<string, Value>>, word: string): Value | undefined {
  // Only the table's own words count; "constructor" would otherwise find what every object
  // inherits.
  return Object.hasOwn(table, word) ? table[word] : undefined
}
