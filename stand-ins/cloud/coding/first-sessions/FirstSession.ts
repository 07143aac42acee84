import type { RepositoryDraft } from "#shared/service/code/projects.ts"
import type { codeProjectIds } from "../projects/firstProjects.ts"
import type { PullRequest } from "../turns/makeArtifact.ts"
import type { TurnWriter } from "../turns/TurnWriter.ts"

/** What somebody asked for, and what the agent did then. */
export type FirstTurn = readonly [prompt: string, work: (turn: TurnWriter) => TurnWriter]

/** A session that is there from the beginning. */
export interface FirstSession {
  readonly title: string
  readonly project: keyof typeof codeProjectIds
  /** Of the newest turn. One that began minutes ago may still run. */
  readonly daysAgo: number
  readonly turns: readonly FirstTurn[]
  /** In the project's first repository, unless it says another. */
  readonly pullRequest?: PullRequest & { readonly repository?: RepositoryDraft }
  /** Sessions of their own, to which the newest turn hands out work. */
  readonly helpers?: readonly {
    readonly agent: string
    readonly task: string
    readonly takesMs: number
    readonly found: string
  }[]
  /** The title of the session that began this one. */
  readonly startedBy?: string
  readonly loop?: { readonly prompt: string; readonly cron: string }
  /** Goes on with the newest turn once the user has answered. */
  readonly task?: string
  readonly isPinned?: true
  readonly isArchived?: true
  readonly isUnseen?: true
  /** Somebody else's, who lets this person read it. */
  readonly isReadOnly?: true
}
