import type { NewSession } from "#shared/service/code/sessions.ts"
import type { GoalValues } from "../../goals/index.ts"

export interface WantedWork extends Pick<
  NewSession,
  "projectId" | "hostKind" | "agentName" | "config" | "content"
> {
  readonly toolsets: NonNullable<NewSession["toolsets"]>
  /** Stands in the place of the message. */
  readonly goal: GoalValues | null
  readonly isInWorktree: boolean
}

/** What the service is asked to begin, whatever key it gets. */
export function toNewWork({
  agentName,
  toolsets,
  goal,
  isInWorktree,
  ...wanted
}: WantedWork): Omit<NewSession, "idempotencyKey"> {
  const content = goal ? [] : wanted.content
  return {
    ...wanted,
    content,
    ...(goal && { goal }),
    ...(wanted.hostKind !== "local" && toolsets.length > 0 && { toolsets }),
    ...(agentName !== undefined && { agentName }),
    ...(isInWorktree && {
      worktree: { kind: "auto" as const, prompt: goal?.objective ?? getWords(content) }
    })
  }
}

/** A worktree is named after what it is for. */
const getWords = (content: NewSession["content"]): string =>
  content.map((part) => (part.type === "text" ? part.text : "")).join("")
