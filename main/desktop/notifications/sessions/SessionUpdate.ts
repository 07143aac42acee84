/** What a notification has to know of a coding session. */
export interface SessionUpdate {
  readonly sessionId: string
  readonly projectId: string | null
  readonly title: string
  readonly status: string
  readonly isUnseen: boolean
  /** The session goes on by itself when its turn has ended. */
  readonly hasActiveLoops: boolean
  readonly hasActiveGoal: boolean
  /** The agent itself has ended the goal: nothing follows. */
  readonly goalEnded: boolean
  /** What a blocked session waits for. */
  readonly waitKind?: "idle" | "approval" | "question" | "(other)" | undefined
  /** The session that started this one as its helper. */
  readonly parentSessionId?: string | undefined
}
