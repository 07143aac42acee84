/*
 * Carries one use of a tool from its input to its entry in the transcript. The entry is opened
 * before the tool prepares, and permission is settled before it runs, so refusals and failures
 * show up there as well. A failure comes back as a value for the agent to read, while an aborted
 * turn throws and ends the caller's work too.
 */
import { randomUUID } from "node:crypto"
import { messageOf } from "#shared/helpers/values/messageOf.ts"
import { resolvePath } from "./files/resolvePath.ts"
import { decidePermission } from "./permissions/decidePermission.ts"
import { offerGrants } from "./permissions/grants.ts"
import {
  ToolFailed,
  type PreparedUse,
  type Tool,
  type ToolContext,
  type ToolHook,
  type ToolResult
} from "./Tool.ts"
import type { EffectEntry, TurnHost } from "./TurnHost.ts"

export interface ToolEnd<Value> {
  /** Absent when nothing came of it. */
  readonly value?: Value
  /** What the agent reads of its failure. */
  readonly failure?: string
}

/** One step of the transcript: asks where it must, does it, and writes down what really came out. */
export async function useTool<Input extends object, Value>(
  tool: Tool<Input, Value>,
  input: Input,
  context: ToolContext
): Promise<ToolEnd<Value>> {
  const { turn } = context
  // Ahead of openEffect, so that a turn already aborted leaves no entry behind.
  turn.signal.throwIfAborted()
  const toolCallId = randomUUID()
  const call: ToolCall = {
    toolCallId,
    toolName: tool.name,
    kind: tool.kind,
    input: Object.fromEntries(Object.entries(input))
  }
  // Outside the `try`: what a hook throws here reaches the caller, and no entry is open yet.
  runHooks("pre_tool", call, context)
  const { toolName, kind } = call
  const effect = turn.openEffect({ kind, toolName, input: call.input }, toolCallId)
  try {
    const use = await tool.prepare(input, context)
    // Throws on a refusal, which skips `run` and ends in the `catch` below as a failed entry.
    const approvalNote = await requirePermission(call, use, effect, turn)
    effect.setState({ status: "running", ...(approvalNote && { display: { approvalNote } }) })
    const result = await use.run(effect)
    // A tool may finish although the turn was aborted meanwhile. This makes its entry "cancelled"
    // instead of "completed".
    turn.signal.throwIfAborted()
    showResult(result, effect, approvalNote)
    runHooks("post_tool", call, context)
    return result
  } catch (error) {
    // The signal decides, not the error: an abort can surface as whatever error the tool happened
    // to throw. The reason is thrown on, so that nobody takes it for a failure of the tool.
    if (turn.signal.aborted) {
      effect.setState({ status: "cancelled" })
      throw turn.signal.reason
    }
    const failure = messageOf(error)
    effect.setState({ status: "failed", error: { message: failure } })
    return { failure }
  }
}

interface ToolCall {
  readonly toolCallId: string
  readonly toolName: string
  readonly kind: string
  readonly input: Readonly<Record<string, unknown>>
}

/**
 * A tool can also fail without throwing, by giving a `failure`. The entry is then "failed" but
 * keeps its output text and warnings.
 */
function showResult(
  { output, outputText, warnings, failure }: ToolResult<unknown>,
  effect: EffectEntry,
  approvalNote: string | undefined
): void {
  effect.setState({
    ...(failure === undefined
      ? { status: "completed", ...(output !== undefined && { output }) }
      : { status: "failed", error: { message: failure } }),
    ...(outputText !== undefined && { outputText }),
    ...(warnings && { display: { warnings, ...(approvalNote && { approvalNote }) } })
  })
}

function runHooks(
  scope: ToolHook["scope"],
  { toolCallId, toolName, input }: ToolCall,
  { turn, hooks }: ToolContext
): void {
  for (const hook of hooks) {
    // A hook of the other scope gives false and one with nothing to say something falsy; neither
    // leaves a notice.
    const line = hook.scope === scope && hook.look(toolName, input)
    if (!line) continue
    const { hookName } = hook
    turn.addNotice({ message: line.content, detail: { ...line, hookName, scope, toolCallId } })
  }
}

/** Throws when it is not given. Gives a note when the user had allowed it before. */
async function requirePermission(
  { toolName, kind, input }: ToolCall,
  { access, display }: PreparedUse<unknown>,
  effect: EffectEntry,
  turn: TurnHost
): Promise<string | undefined> {
  // Outputs that were too long for the transcript are the agent's own to read.
  const folders = access.kind === "read" ? [...turn.roots, turn.resultsFolder] : turn.roots
  // The roots have to be resolved like the path of the access, or a folder reached through a link
  // would count as outside.
  const roots = await Promise.all(folders.map((folder) => resolvePath(turn.cwd, folder)))
  const permission = decidePermission({
    toolName,
    access,
    policy: turn.approvalPolicy,
    settings: turn.settings,
    grants: turn.grants.list(),
    roots
  })
  if (permission.type === "allowed") return permission.note
  if (permission.type === "refused") throw new ToolFailed(permission.reason)

  const grants = offerGrants(toolName, access, roots)
  // covers turns such a call down whatever was granted, so a lasting answer would have no effect
  // and isn't offered.
  const canLast = access.kind !== "call" || !access.isNewEachTime
  effect.setState({ status: "blocked" })
  const end = await turn.ask({
    relatedEntryId: effect.entryId,
    detail: {
      kind: "approval",
      effect: { toolName, kind, input, display },
      choices: canLast
        ? ["approve", "approve_for_session", "approve_permanently", "deny"]
        : ["approve", "deny"],
      requiredPermissions: [{ sessionPattern: grants.session.subject }],
      grantScopes: {
        approve_for_session: [grants.session],
        approve_permanently: [grants.always]
      }
    }
  })
  // A question that ends without an answer counts as a no.
  if (end.status !== "answered" || end.output.type !== "approval") {
    throw new ToolFailed("Nobody has allowed this.")
  }
  const { decision, feedback } = end.output
  // Waits until the grant is kept before the tool runs. What is added is the very grant that the
  // question showed.
  if (decision.type === "approve_for_session") await turn.grants.add([grants.session], "session")
  else if (decision.type === "approve_permanently") {
    await turn.grants.add([grants.always], "always")
  } else if (decision.type !== "approve") {
    throw new ToolFailed(feedback ? `You didn't allow this: ${feedback}` : "You didn't allow this.")
  }
  // No note here: it is for uses that passed without a question.
  return undefined
}
