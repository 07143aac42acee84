/*
 * Searches a text of whole lines, either for the number of lines found or for the lines
 * themselves. Patterns that are plain text are matched right here with one expression; for others
 * the emulator's command runs with the text as its input. Line numbers start at 1 in each text, so
 * a caller that goes through a file in pieces has to add the lines before.
 */
import type { CommandContext } from "just-bash"
import type { GrepName } from "../commands/createGrepCommand.ts"
import { findPlainText } from "./findPlainText.ts"
import type { GrepCall } from "./readGrepOptions.ts"

/** By their numbers from 1: the lines that are found, or what matches in them. */
export type FoundLines = ReadonlyMap<number, readonly string[]>

export interface PieceSearch {
  readonly count: (text: string) => Promise<number>
  readonly find: (text: string) => Promise<FoundLines>
}

/** Searches some lines, as the emulator's command does. */
export function createPieceSearch(
  name: GrepName,
  call: GrepCall,
  { exec, cwd, signal }: CommandContext
): PieceSearch {
  const { patterns, selection, prints } = call
  const plainText = findPlainText(call)
  const hasMatches = prints.has("matches")

  async function run(option: string, text: string): Promise<string> {
    const args = [...selection, "-e", patterns.join("\n"), option]
    const result = await exec!(name, { cwd, args, stdin: text, ...(signal && { signal }) })
    // Exit code 1 only says that nothing was found. Anything above is a failure and has to be
    // thrown, or it would pass for an empty result.
    if (result.exitCode > 1) throw new Error(result.stderr.trimEnd())
    return result.stdout
  }

  return {
    count: async (text) =>
      plainText === null ? Number(await run("-c", text)) : findText(text, plainText, false).size,
    find: async (text) => {
      if (plainText !== null) return findText(text, plainText, hasMatches)
      const lines = (await run(hasMatches ? "-on" : "-n", text)).matchAll(/^(\d+):(.*)$/gm)
      const found = new Map<number, string[]>()
      for (const [, number, match = ""] of lines) add(found, Number(number), match)
      return found
    }
  }
}

function findText(text: string, expression: RegExp, hasMatches: boolean): FoundLines {
  const found = new Map<number, string[]>()
  let [number, start] = [1, 0]
  for (const { 0: match, index } of text.matchAll(expression)) {
    for (let end = text.indexOf("\n", start); end !== -1 && end < index;) {
      number++
      start = end + 1
      end = text.indexOf("\n", start)
    }
    const end = text.indexOf("\n", start)
    // A line with several matches gets an entry for each with `-o`, but is kept once otherwise, so
    // that the size of the map is the number of lines.
    if (hasMatches) add(found, number, match)
    else if (!found.has(number)) add(found, number, text.slice(start, end === -1 ? undefined : end))
  }
  return found
}

function add(found: Map<number, string[]>, number: number, text: string): void {
  const known = found.get(number)
  if (known === undefined) found.set(number, [text])
  else known.push(text)
}
