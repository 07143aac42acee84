import type { SettingsFlow, UiText } from "@ory/client-fetch"

/** What the service complains about, each text once: first about the whole, then about the fields. */
export function getFlowErrorMessages({ ui }: Pick<SettingsFlow, "ui">): readonly string[] {
  const messages = [ui, ...(ui.nodes ?? [])].flatMap(({ messages }) => listOf(messages))
  return [...new Set(messages.filter(({ type }) => type === "error").map(({ text }) => text))]
}

// The records come from outside, whatever their types promise.
const listOf = (messages: unknown): readonly UiText[] =>
  Array.isArray(messages) ? (messages as readonly UiText[]) : []
