/*
 * Defines what the session route makers get from the backend, and derives the input and answer
 * types of a route from the shared contract. A route that names its contract key is thereby
 * checked against the contract at compile time.
 */
import type { CodeContract } from "#shared/service/code/routes/codeContract.ts"
import type { AnswerOf, InputOf } from "../../contract/operations.ts"
import type { LocalSessionCreation } from "../creation/LocalSessionCreation.ts"
import type { LocalBackend } from "../LocalBackend.ts"
import type { LocalSessionPublishing } from "../publishing/LocalSessionPublishing.ts"
import type { LocalSessionRetirement } from "../retirement/LocalSessionRetirement.ts"

/** The routes stand on all that the backend can do with sessions. */
export type SessionsBackend = Pick<
  LocalBackend,
  | "appServerSessionId"
  | "attachedSessions"
  | "catalogue"
  | "catalogueConnection"
  | "codeSessionId"
  | "host"
  | "leases"
  | "projects"
  | "sessionFor"
  | "spares"
  | "worktrees"
> & {
  /**
   * Given as whole classes, since the routes call more of them than the narrow picks used
   * elsewhere would allow.
   */
  readonly creation: LocalSessionCreation
  readonly publishing: LocalSessionPublishing
  readonly retirement: LocalSessionRetirement
}

type Sessions = CodeContract["sessions"]
/**
 * Input<"update"> is what the contract's update route takes; Answer is already wrapped in a
 * Promise, so async routes name it directly as their return type.
 */
export type Input<Route extends keyof Sessions> = InputOf<Sessions[Route]>
export type Answer<Route extends keyof Sessions> = Promise<AnswerOf<Sessions[Route]>>
