import { randomUUID } from "node:crypto"
import { setTimeout as wait } from "node:timers/promises"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { CodeProcedures } from "../collecting/CodeProcedures.ts"
import { SPORLE_APPROVAL_POLICY } from "./sporleOskaConfig.ts"

const SPORLE_PROJECT_NAME = "Sporle"
const POLL_INTERVAL_MS = 2000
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
    return await waitForSession({ ...options, sessionId, projectId })
  } finally {
    await codeRoutes.projects.delete.mutate({ id: projectId }).catch(onCleanupError)
  }
}

async function waitForSession({
  codeRoutes: { sessions },
  sessionId,
  projectId,
  signal,
  pollIntervalMs = POLL_INTERVAL_MS,
  onCleanupError
}: AgentOptions & {
  readonly sessionId: string
  readonly projectId: string
}): Promise<SessionOutcome> {
  const interrupt = () =>
    sessions.interrupt.mutate({ sessionId, idempotencyKey: randomUUID() }).catch(() => {})
  let failedReads = 0
  try {
    for (;;) {
      await sleep(pollIntervalMs, signal)
      try {
        const outcome = sessionOutcome(await sessions.byId.query({ id: sessionId }, { signal }))
        failedReads = 0
        if (outcome === "asked_question") await interrupt()
        if (outcome) return outcome
      } catch (error) {
        signal.throwIfAborted()
        if (++failedReads > MAX_FAILED_READS) throw error
      }
    }
  } catch (error) {
    await interrupt()
    throw error
  } finally {
    await sessions.delete
      .mutate({ id: sessionId, projectId, idempotencyKey: randomUUID() })
      .catch(onCleanupError)
  }
}

/** Null while it works. */
function sessionOutcome({ status, waitKind }: CodeSession): SessionOutcome | null {
  if (status === "active") return null
  if (status === "completed") return "finished"
  if (status !== "blocked" || waitKind === undefined) return "failed"
  return waitKind === "idle" ? "finished" : "asked_question"
}

const sleep = (ms: number, signal: AbortSignal): Promise<void> =>
  wait(ms, undefined, { signal }).catch(() => signal.throwIfAborted())
