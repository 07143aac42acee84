import { parseJson } from "#shared/helpers/values/parseJson.ts"

export type SystemPromptCheck = "text" | "message" | "otherJson"

/** Whether a prompt is a whole message, as a request to a model holds it, or only its text. */
export function checkSystemPrompt(prompt: string): SystemPromptCheck {
  const value = parseJson(prompt)
  if (value === undefined) return "text"
  return isSystemMessage(value) ? "message" : "otherJson"
}

function isSystemMessage(value: unknown): boolean {
  const { role, content } = (value ?? {}) as { readonly role?: unknown; readonly content?: unknown }
  return role === "system" && (typeof content === "string" || Array.isArray(content))
}
