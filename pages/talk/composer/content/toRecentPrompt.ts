import type { EditorContent, EditorRun, SlashNodeAttrs } from "./EditorContent.ts"

/** What may be offered again: without the files of that message. Undefined when nothing is left. */
export function toRecentPrompt(content: EditorContent): EditorContent | undefined {
  const prompt = content.flatMap((run): EditorRun[] => {
    if (run.type === "text") return [run]
    if (run.content.slashType === "inline-file") return []
    const texts = Object.entries(run.content).filter(([, value]) => typeof value === "string")
    return [{ type: "slash", content: Object.fromEntries(texts) as unknown as SlashNodeAttrs }]
  })
  const isEmpty = prompt.every((run) => run.type === "text" && !run.content.trim())
  return isEmpty ? undefined : prompt
}
