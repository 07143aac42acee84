import type { ToolAnswer } from "./FolderTask.ts"

/** What the person has said to their no. Null when they said nothing, or when it is no refusal. */
const readWords = ({ isError, text }: ToolAnswer): string | null =>
  isError ? (/They said: "(.+)"\. Do what/s.exec(text)?.[1] ?? null) : null

/** Those of the names that the person wants left alone. "site/build" says nothing of "build". */
export function findSpared(answer: ToolAnswer, names: readonly string[]): readonly string[] {
  const words = readWords(answer) ?? ""
  return names.filter((name) => {
    const pattern = name.replaceAll(/[^\w\s]/g, String.raw`\$&`)
    return new RegExp(String.raw`(?<![\w/.-])${pattern}(?![\w/-])`, "i").test(words)
  })
}

/** Ends a task that did not get through. */
export function tellOfTrouble(answer: ToolAnswer): string {
  if (!/declined/.test(answer.text)) return `That didn't work: ${answer.text || "no answer"}`
  const words = readWords(answer)
  return words === null
    ? "Then I leave everything as it is."
    : `I have left everything as it is, and heard you: “${words}”`
}
