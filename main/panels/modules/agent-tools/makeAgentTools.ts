/*
 * Joins the tools of all modules into one table by full name, and makes from it both the
 * definitions that the agent runtime is told and the executor that it calls. A call is looked up,
 * its input decoded, the module's connections resolved for the caller's scope, and the output
 * encoded on the way back. Questions about permission take the same lookup, but answer with an
 * empty permission where a call would fail.
 */
import { Cause, Effect } from "effect"
import type {
  ClientToolCall,
  ClientToolPermission,
  ClientToolPermissionRequest
} from "#shared/desktop/agent-runtime/appRequests.ts"
import { oskaModuleScopeFromHostId } from "#shared/desktop/modules/index.ts"
import type { ClientToolExecutor } from "../../../coding/agent-runtime/index.ts"
import type { AgentToolCall, ModuleAgentTool, OskaModuleHostDefinition } from "../OskaModuleHost.ts"
import type { ResolveScopeContext } from "../scopes/resolveScopeContext.ts"
import { OskaModuleAgentToolError } from "./OskaModuleAgentToolError.ts"
import { decodeToolInput, encodeToolOutput, toToolInputSchema } from "./toolPayloads.ts"

interface RegisteredTool {
  /** The module's id. */
  readonly namespace: string
  readonly name: string
  readonly tool: ModuleAgentTool
}

/** The tools of all modules, as the agent runtime sees them: module, dot, tool. */
export function makeAgentTools(
  hosts: readonly OskaModuleHostDefinition[],
  resolveScopeContext: ResolveScopeContext
) {
  // If two tools share a full name, the later one takes the place of the earlier, in the
  // definitions as well as in calls.
  const toolByName = new Map(
    hosts.flatMap(({ module: { id: namespace }, agentTools = [] }) =>
      agentTools.map((tool): [string, RegisteredTool] => [
        `${namespace}.${tool.name}`,
        { namespace, name: tool.name, tool }
      ])
    )
  )

  const callTool = Effect.fnUntraced(function* ({ name, input, caller }: ClientToolCall) {
    const registered = toolByName.get(name)
    const scope = oskaModuleScopeFromHostId(caller.rootSessionId)
    // The scope comes from the caller's root session. An id that gives no scope is answered like a
    // tool that does not exist.
    if (!registered || !scope) return yield* unavailable(`There is no client tool ${name} here`)
    const { namespace: moduleId, name: toolName, tool } = registered
    // A missing input counts as an empty object, so a tool whose fields are all optional can be
    // called without any. Input that does not fit is refused before the scope is resolved.
    const decoded = yield* decodeToolInput(tool.input, input ?? {}, tool.invalidInput)
    const output = yield* resolveScopeContext(
      { moduleId, scope },
      { code: "client_tool_unavailable", what: `Client tool ${name}` },
      ({ agentTools }) => {
        // Modules list their calls by the short name, without the module's id. The cast is needed
        // because `calls` takes input of type `never`; what is passed has just been decoded with
        // the tool's own schema.
        const call = agentTools?.calls[toolName] as AgentToolCall<unknown> | undefined
        return call?.(decoded, caller) ?? unavailable(`Client tool ${name} has nothing behind it`)
      }
    )
    // The answer has to fit too: a value that the output schema cannot encode fails the call and
    // does not reach the agent.
    return yield* encodeToolOutput(tool.output, output, tool.invalidOutput)
  })

  /** What a call is about to touch. Empty when nobody can tell. */
  const resolvePermission = Effect.fnUntraced(function* (request: ClientToolPermissionRequest) {
    const { name, input, caller } = request
    const registered = toolByName.get(name)
    const scope = oskaModuleScopeFromHostId(caller.rootSessionId)
    if (!registered || !scope) return nothing
    const { namespace: moduleId, name: toolName } = registered
    // The input goes on as it came, not decoded, so a module's `resolvePermission` has to check
    // its shape itself.
    const answer = resolveScopeContext(
      { moduleId, scope },
      { code: "client_tool_unavailable", what: `Client tool ${name}` },
      ({ agentTools }) =>
        agentTools?.resolvePermission?.(toolName, input, caller) ?? Effect.succeed(nothing)
    )
    // Failures and defects both end as the empty permission. A pure interruption is passed on,
    // since a cancelled question has no answer.
    return yield* Effect.catchCause(answer, (cause) =>
      Cause.hasInterruptsOnly(cause) ? Effect.interrupt : Effect.succeed(nothing)
    )
  })

  const definitions = Array.from(toolByName, ([name, { tool }]) => ({
    name,
    description: tool.description,
    inputSchema: toToolInputSchema(tool.input)
  }))
  const executor = {
    callTool: (call, signal) => {
      // Expected failures become an `error` in a resolved promise, so that the agent can read
      // them. A defect is not matched here and still rejects the promise.
      const answer = Effect.match(callTool(call), {
        onSuccess: (output) => ({ output }),
        onFailure: ({ code, message }) => ({ error: { code, message } })
      })
      // Aborting the signal interrupts the running call, and the promise rejects.
      return Effect.runPromise(answer, { signal })
    },
    resolvePermission: (request) => Effect.runPromise(resolvePermission(request))
  } satisfies ClientToolExecutor
  return { definitions, executor }
}

const nothing: ClientToolPermission = {}

const unavailable = (message: string) =>
  Effect.fail(new OskaModuleAgentToolError({ code: "client_tool_unavailable", message }))
