/*
 * Sorts a bot's sub-agents into those still going on and those that are over, and adds its
 * archived threads to the latter.
 */
import type { BotStateView } from "#shared/records/bots/BotState.ts"
import { codeThreadOf, type SubAgentRow } from "../../../bots/faces/index.ts"

interface EndedThread extends Pick<SubAgentRow, "id" | "title" | "code" | "updatedAt"> {
  readonly outcome: "done" | "archived"
}

interface AgentOverview {
  /** Still at work, or waiting for somebody. */
  readonly threads: readonly SubAgentRow[]
  readonly archived: readonly EndedThread[]
}

/**
 * A stopped or declined sub-agent is over too, and ends up with the outcome "done".
 */
const endedKinds: ReadonlySet<SubAgentRow["status"]["kind"]> = new Set([
  "done",
  "archived",
  "stopped",
  "declined"
])

const isCard = ({ status }: SubAgentRow): boolean => !endedKinds.has(status.kind)

const cardSubAgents = (subAgents: readonly SubAgentRow[]): readonly SubAgentRow[] =>
  subAgents.filter(isCard)

/** What a bot has handed out: what is going on, and what is over, the newest first. */
export function toAgentOverview(
  state: Pick<BotStateView, "threads">,
  subAgents: readonly SubAgentRow[]
): AgentOverview {
  // Collected first, so that a sub-agent whose thread is archived is dropped from the other rows
  // and is listed once, as archived.
  const archivedIds = new Set(
    state.threads.flatMap(({ id, status }) => (status === "archived" ? id : []))
  )
  const present = subAgents.filter(({ id }) => !archivedIds.has(id))
  const done = present
    .filter((row) => !isCard(row))
    .map(({ id, title, code, updatedAt }): EndedThread => ({
      id,
      title,
      code,
      updatedAt,
      outcome: "done"
    }))
  const archived = state.threads
    .filter(({ id }) => archivedIds.has(id))
    .map((thread): EndedThread => {
      const { id, title, updatedAt } = thread
      return { id, title, updatedAt, code: codeThreadOf(thread), outcome: "archived" }
    })
  // The rows still going on keep the order they came in. Ended ones are sorted together: times of
  // 100, 300 and 200 become 300, 200, 100.
  return {
    threads: cardSubAgents(present),
    archived: [...done, ...archived].toSorted((one, other) => other.updatedAt - one.updatedAt)
  }
}
