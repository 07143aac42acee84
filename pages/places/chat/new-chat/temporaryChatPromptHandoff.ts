import { keepForAccount } from "../../../service/account-change/index.ts"
import type { EditorContent } from "../../../talk/composer/index.ts"

/** What stood in the composer when the user asked for a temporary chat. */
let handoff: EditorContent | null = null

keepForAccount({ reset: () => setTemporaryChatPromptHandoff(null) })

export function setTemporaryChatPromptHandoff(prompt: EditorContent | null): void {
  handoff = prompt
}

export const getTemporaryChatPromptHandoff = (): EditorContent | null => handoff

/** Null when there is nothing to take along. */
export const extractTemporaryChatPromptHandoff = (message: EditorContent): EditorContent | null =>
  message.some((run) => run.type === "slash" || run.content.trim() !== "") ? message : null
