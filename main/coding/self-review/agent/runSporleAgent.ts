/*
 * Runs one agent session from start to end and tells how it went. It creates a project on the
 * folder, creates a session in it with the prompt, and then polls that session until it has an
 * outcome, fails too often or is aborted. Each level removes in a finally block what was created,
 * so the session is deleted first and the project after it. Errors in this clearing up are
 * reported apart and never replace the outcome.
 */
import { randomUUID } from "node:crypto"
import { setTimeout as wait } from "node:timers/promises"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { CodeProcedures } from "../collecting/CodeProcedures.ts"
import { SPORLE_APPROVAL_POLICY } from "./sporleOskaConfig.ts"

const SPORLE_PROJECT_NAME = "Sporle"
const POLL_INTERVAL_MS = 2000
/**
 * In a row: five are tolerated, the sixth ends the run.
 */
const MAX_FAILED_READS = 5

/** How the review agent has ended. */
export type SessionOutcome = "finished" | "asked_question" | "failed"

interface AgentOptions {
  readonly codeRoutes: CodeProcedures
  readonly signal: AbortSignal
  readonly pollIntervalMs?: number
  /** What is left of it shows among the user's own work. */
  readonly onCleanupError: (error: unknown) => void
}

/** Lets an agent work in a folder. Its session and its project are gone afterwards. */
export async function runSporleAgent({
  workspace,
  prompt,
  ...options
}: AgentOptions & {
  readonly workspace: string
  readonly prompt: string
}): Promise<SessionOutcome> {
  const { codeRoutes, signal, onCleanupError } = options
  // Checked before anything exists that would have to be removed.
  signal.throwIfAborted()
  const { id: projectId } = await codeRoutes.projects.createLocal.mutate({
    rootPath: workspace,
    name: SPORLE_PROJECT_NAME
  })
  try {
    const { id: sessionId } = await codeRoutes.sessions.create.mutate({
      projectId,
      hostKind: "local",
      idempotencyKey: randomUUID(),
      content: [{ type: "text", text: prompt }],
      config: { approvalPolicy: SPORLE_APPROVAL_POLICY }
    })
    // The await is needed: without it the finally block would delete the project while the session
    // still works in it.
    return await waitForSession({ ...options, sessionId, projectId })
  } finally {
    await codeRoutes.projects.delete.mutate({ id: projectId }).catch(onCleanupError)
  }
}

interface AgentSession extends AgentOptions {
  readonly sessionId: string
  readonly projectId: string
}

async function waitForSession(session: AgentSession): Promise<SessionOutcome> {
  const { sessionId, projectId, onCleanupError } = session
  const { sessions } = session.codeRoutes
  // Failing to interrupt is ignored, since the session is deleted right afterwards anyway.
  const interrupt = () =>
    sessions.interrupt.mutate({ sessionId, idempotencyKey: randomUUID() }).catch(() => {})
  try {
    const outcome = await pollOutcome(session)
    // Nobody will answer, so the session is stopped rather than left waiting.
    if (outcome === "asked_question") await interrupt()
    return outcome
  } catch (error) {
    await interrupt()
    throw error
  } finally {
    await sessions.delete
      .mutate({ id: sessionId, projectId, idempotencyKey: randomUUID() })
      .catch(onCleanupError)
  }
}

async function pollOutcome({
  codeRoutes: { sessions },
  sessionId,
  signal,
  pollIntervalMs = POLL_INTERVAL_MS
}: AgentSession): Promise<SessionOutcome> {
  let failedReads = 0
  for (;;) {
    await sleep(pollIntervalMs, signal)
    try {
      const outcome = sessionOutcome(await sessions.byId.query({ id: sessionId }, { signal }))
      failedReads = 0
      if (outcome) return outcome
    } catch (error) {
      // An abort also makes the query fail. It must end the run with the signal's reason and not
      // count as a failed read.
      signal.throwIfAborted()
      if (++failedReads > MAX_FAILED_READS) throw error
    }
  }
}

/** Null while it works. */
function sessionOutcome({ status, waitKind }: CodeSession): SessionOutcome | null {
  if (status === "active") return null
  if (status === "completed") return "finished"
  // A blocked session that doesn't say what it waits for counts as failed.
  if (status !== "blocked" || waitKind === undefined) return "failed"
  return waitKind === "idle" ? "finished" : "asked_question"
}

/**
 * The timer rejects with an error of its own when aborted; this throws the signal's reason in its
 * place.
 */
const sleep = (ms: number, signal: AbortSignal): Promise<void> =>
  wait(ms, undefined, { signal }).catch(() => signal.throwIfAborted())
