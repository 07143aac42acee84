import { type Command, defineCommand } from "just-bash"
import { isBytesOfLetters } from "../RawBytes.ts"
import { quoteWord } from "./quoteWord.ts"

/** No program has such a name. */
export const LETTERS_COMMAND_NAME = "__letters"

/**
 * Says the letters that its word is the bytes of, and a slash. With `-a`, for the places of a list and then its
 * items: what stands between the brackets of the list that has letters.
 */
export function createLettersCommand(): Command {
  return defineCommand(LETTERS_COMMAND_NAME, async ([first = "", ...words]) => {
    const stdout = first === "-a" && words.length > 0 ? sayList(words) : `${toLetters(first)}/`
    return { stdout, stderr: "", exitCode: 0 }
  })
}

function sayList(words: readonly string[]): string {
  const count = words.length / 2
  const items = words.slice(count).map(toLetters)
  return items.map((item, index) => `[${words[index]}]=${quoteWord(item)}`).join(" ")
}

const toLetters = (word: string): string =>
  isBytesOfLetters(word) ? Buffer.from(word, "latin1").toString("utf8") : word
