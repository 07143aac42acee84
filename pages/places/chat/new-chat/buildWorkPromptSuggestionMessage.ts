/*
 * Turns a suggestion's text and optional skill into the runs that the composer holds.
 */
import type { PromptSuggestion } from "#shared/service/chat.ts"
import {
  buildSkillSlashNodeAttrs,
  type ChipRun,
  type EditorContent
} from "../../../talk/composer/index.ts"

export interface WorkPromptSuggestion {
  readonly content: string
  readonly suggestion: Pick<PromptSuggestion, "skill">
}

/** What a suggestion puts into the composer: its skill becomes a chip where the text names it. */
export function buildWorkPromptSuggestionMessage({
  content,
  suggestion: { skill }
}: WorkPromptSuggestion): EditorContent {
  // Even empty content gives one text run here, whereas toText below leaves empty runs out.
  if (!skill) return [{ type: "text", content }]
  const { id: skillId, slug } = skill
  const chip: ChipRun = { type: "slash", content: buildSkillSlashNodeAttrs({ skillId, slug }) }
  const name = `/${slug}`
  const start = content.indexOf(name)
  if (start === -1) return [chip, ...toText(content)]
  // In "Please /summarize this" the name starts at 7 and is 10 long, which leaves "Please ", the
  // chip and " this". Only the first mention becomes a chip.
  return [...toText(content.slice(0, start)), chip, ...toText(content.slice(start + name.length))]
}

const toText = (content: string): EditorContent => (content ? [{ type: "text", content }] : [])
