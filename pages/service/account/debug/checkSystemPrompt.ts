export type SystemPromptCheck = "text" | "message" | "otherJson"

/** Whether a prompt is a whole message, as a request to a model holds it, or only its text. */
export function checkSystemPrompt(prompt: string): SystemPromptCheck {
  try {
    const value: unknown = JSON.parse(prompt)
    return isSystemMessage(value) ? "message" : "otherJson"
  } catch {
    return "text"
  }
}

function isSystemMessage(value: unknown): boolean {
  const { role, content } = (value ?? {}) as { readonly role?: unknown; readonly content?: unknown }
  return role === "system" && (typeof content === "string" || Array.isArray(content))
}
