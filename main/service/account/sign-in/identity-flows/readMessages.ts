/*
 * Flattens a flow's messages into one list, where a null field marks those that belong to no named
 * input.
 */
import type { SignInMessage } from "#shared/desktop/account/index.ts"
import type { IdentityFlow } from "./identityFlow.ts"

/** What the flow says, first of all, then of each field. */
export function readMessages({ ui }: IdentityFlow): readonly SignInMessage[] {
  return [
    ...messagesOf(null, ui.messages),
    ...ui.nodes.flatMap(({ attributes, messages }) => messagesOf(attributes.name ?? null, messages))
  ]
}

const messagesOf = (field: string | null, messages: IdentityFlow["ui"]["messages"]) =>
  (messages ?? []).map(({ id, text, type }) => ({ id, text, type: toType(type), field }))

/**
 * A type that the panel doesn't know, say "warning", is shown as "info".
 */
const toType = (type: string): SignInMessage["type"] =>
  type === "error" || type === "success" ? type : "info"
