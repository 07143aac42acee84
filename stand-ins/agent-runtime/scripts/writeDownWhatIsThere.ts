/*
 * Counts the folder's files, reads the first one and writes a short summary into overview.md. The
 * same sentences are the reply, so the user gets them even if the writing is refused.
 */
import { lookAtFolder } from "../tools/files/listFiles.ts"
import { readFile } from "../tools/files/readFile.ts"
import { writeFile } from "../tools/files/writeFile.ts"
import { withAgent } from "./Agent.ts"
import type { Script } from "./Script.ts"

const target = "overview.md"

/** Looks at the folder and writes three sentences into a file of it. That is what bots begin with. */
export const writeDownWhatIsThere: Script = {
  words: /\bwrite down\b[^]*\bwhat is there\b/i,
  suggestion: "Fix the failing test",
  run: withAgent(async (agent) => {
    const { value: all = [], failure } = await agent.use(lookAtFolder, {})
    if (failure) return failure
    // Leaves out its own earlier result, so a second run doesn't count or describe it.
    const files = all.filter((file) => file !== target)
    const [first] = files
    // With no file, or one that can't be read, the text is empty and counts as 0 lines. Empty
    // lines don't count either: "a\n\nb\n" has 2.
    const { value: text = "" } =
      first === undefined ? {} : await agent.use(readFile, { filePath: agent.pathOf(first) })
    const sentences = [
      `There ${files.length === 1 ? "is one file" : `are ${files.length} files`} here.`,
      first === undefined ? "None of them says anything." : `The first one is ${first}.`,
      `It has ${text.split("\n").filter(Boolean).length} lines.`
    ].join(" ")
    const { failure: refusal } = await agent.use(writeFile, {
      filePath: agent.pathOf(target),
      content: `${sentences}\n`
    })
    return refusal ? `${sentences} I have written down nothing: ${refusal}` : sentences
  })
}
