/*
 * Builds a complete agent for tests. The given fields are spread last and win, so a test names
 * only what matters to it.
 */
import type { AgentWithMembers } from "#shared/service/agent.ts"

export const anAgent = (fields: Partial<AgentWithMembers> = {}): AgentWithMembers => ({
  id: "letters",
  name: "Cheese letters",
  description: "Answers customers as the dairy does",
  richSystemPrompt: [{ type: "text", text: "Answer as the dairy does." }],
  tone: { type: "default" },
  features: [],
  integrations: [],
  libraries: [],
  updatedAt: new Date("2026-12-01T08:00:00.000Z"),
  role: "owner",
  orgSharing: null,
  ...fields
})
