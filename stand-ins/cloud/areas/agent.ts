import type { AgentHandlers } from "#shared/service/agent.ts"
import type { Account } from "../people/Account.ts"
import { findOne } from "./findOne.ts"

const templates = [
  { id: "proofreader", name: "Proofreader", description: "Finds slips, and keeps your voice" },
  { id: "planner", name: "Planner", description: "Turns a wish into steps with dates" }
]

const firstAgents = [
  {
    id: "a6e1c0de-0000-4000-8000-000000000001",
    name: "Cheese letters",
    description: "Answers customers as the dairy does",
    updatedAt: "2026-11-02T08:30:00.000Z"
  }
]

export const agent = (account: Account): AgentHandlers => {
  const list = () => account.shared.read("agents", firstAgents)
  return {
    list,
    get: (id) => findOne(list(), (agent) => agent.id === id),
    templates: () => templates
  }
}
