/*
 * Renames a whole word in the files where a search finds it, with one edit for each file. The
 * names come from the prompt or else from two questions. The texts are read before the first edit,
 * and `renameIn` reads a file again only when its edit has failed. A file in which nothing was
 * replaced, for whatever reason, is named at the end.
 */
import { runCommand } from "../tools/commands/runCommand.ts"
import { editFile } from "../tools/files/editFile.ts"
import { readFile } from "../tools/files/readFile.ts"
import { searchFiles } from "../tools/files/searchFiles.ts"
import { withAgent, type Agent } from "./Agent.ts"
import { findChanges } from "./findChanges.ts"
import { isRepository } from "./isRepository.ts"
import type { Script } from "./Script.ts"

/** Somebody may be typing in the same file. */
const mostAttempts = 3

/** Renames a word in all files, and begins anew with a file that somebody changes meanwhile. */
export const renameEverywhere: Script = {
  words: /\brename\b/i,
  suggestion: "Run the tests",
  run: withAgent(async (agent, turn) => {
    const names = readNames(turn.prompt.text) ?? (await askForNames(agent))
    if (!names) return "Without the two names I can't rename anything."
    const [from, to] = names
    // Letters, digits, `_` and `$` on either side make it another name: `total` is found in
    // `cart.total`, but not in `subtotal` or `total$`. A `$` in the name itself is escaped, or it
    // would stand for the end of the text.
    const word = new RegExp(
      String.raw`(?<![\w$])${from.replaceAll("$", String.raw`\$`)}(?![\w$])`,
      "g"
    )

    const { value: hits = [], failure } = await agent.use(searchFiles, { query: from })
    if (failure) return failure
    // The query is only the plain name, so the hits are sifted by the whole word. `search` ignores
    // where a global pattern stopped last, while `test` would go on from there and miss hits.
    const files = [
      ...new Set(hits.filter(({ text }) => text.search(word) !== -1).map(({ file }) => file))
    ]
    if (files.length === 0) return `Nothing here is called \`${from}\`.`
    const plan = files.length === 1 ? "I change it." : "I change them one by one."
    await agent.say(`\`${from}\` stands in ${count(files.length, "file")}. ${plan}`)

    const texts = new Map<string, string>()
    for (const file of files) {
      const { value } = await agent.use(readFile, { filePath: agent.pathOf(file) })
      if (value !== undefined) texts.set(file, value)
    }
    let places = 0
    const left: string[] = []
    for (const [file, text] of texts) {
      // Asked just before each file, so that something said during the work still counts for the
      // files that are left.
      const renamed = isSpared(agent, file) ? 0 : await renameIn(agent, { file, text, word, to })
      places += renamed
      if (renamed === 0) left.push(file)
    }
    if (isRepository(turn.cwd)) {
      await agent.use(runCommand, { command: "git diff --stat", description: "See what changed" })
    }
    const where = `${count(places, "place")} in ${count(texts.size - left.length, "file")}`
    const done = `\`${from}\` is now \`${to}\` in ${where}.`
    return left.length === 0 ? done : `${done} I left these as they are: ${left.join(", ")}`
  })
}

const count = (number: number, thing: string): string =>
  `${number} ${thing}${number === 1 ? "" : "s"}`

/** "Rename `total` to `sum` everywhere" */
function readNames(prompt: string): readonly [from: string, to: string] | undefined {
  // Only a name may stand between "rename" and "to": "rename the function a to b" doesn't match
  // and leads to the questions.
  const found = /\brename\s+["'`“]?([\w$]+)["'`”]?\s+(?:to|into|as)\s+["'`“]?([\w$]+)/i.exec(prompt)
  return found ? [found[1]!, found[2]!] : undefined
}

async function askForNames(agent: Agent): Promise<readonly [from: string, to: string] | undefined> {
  const answers = await agent.ask([
    { question: "What should get another name?", options: [] },
    { question: "What should it be called?", options: [] }
  ])
  const [from = "", to = ""] = answers?.map((answer) => answer.trim()) ?? []
  // Both must be a single name. This also keeps characters with a meaning in patterns, other than
  // `$`, out of the one that is built from it.
  return /^[\w$]+$/.test(from) && /^[\w$]+$/.test(to) ? [from, to] : undefined
}

/** "Leave README.md alone", said while the work goes on. */
const isSpared = (agent: Agent, file: string): boolean =>
  agent.steers.some((steer) => /\b(?:leave|skip|not|don't)\b/i.test(steer) && steer.includes(file))

interface Renaming {
  readonly file: string
  readonly text: string
  readonly word: RegExp
  readonly to: string
}

/** Gives the number of places. */
async function renameIn(agent: Agent, { file, text, word, to }: Renaming): Promise<number> {
  const filePath = agent.pathOf(file)
  let seen = text
  for (let attempt = 1; ; attempt++) {
    const places = seen.match(word)?.length ?? 0
    if (places === 0) return 0
    // The new name comes from a function because `$$` in a plain replacement string would turn
    // into `$`. Names hold no line breaks, so both texts have as many lines, as `findChanges`
    // needs.
    const changes = findChanges(
      seen,
      seen.replace(word, () => to)
    )
    const edit = await agent.use(editFile, { filePath, changes })
    if (!edit.failure) return places
    if (attempt === mostAttempts) return 0
    const { value: now } = await agent.use(readFile, { filePath })
    // It was not the file's fault: somebody has refused.
    if (now === undefined || now === seen) return 0
    // The next attempt counts and replaces in the new text, which keeps what somebody else has
    // written.
    seen = now
  }
}
