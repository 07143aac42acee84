import type { SeenFiles } from "./files/SeenFiles.ts"
import type { Access } from "./permissions/Access.ts"
import type { EffectEntry, TurnHost } from "./TurnHost.ts"

/** Something that an agent can do besides talking. Each use of it is one step in the transcript. */
export interface Tool<Input extends object, Value> {
  readonly name: string
  /** Of the effect: says how its input and output are read. */
  readonly kind: string
  /** Looks at the input and changes nothing. Throws `ToolFailed` for what can't be done. */
  readonly prepare: (
    input: Input,
    context: ToolContext
  ) => PreparedUse<Value> | Promise<PreparedUse<Value>>
}

export interface ToolContext {
  readonly turn: TurnHost
  readonly seenFiles: SeenFiles
  readonly hooks: readonly ToolHook[]
}

/** Looks at each use of a tool, before or after it, and may say a line. */
export interface ToolHook {
  readonly hookName: string
  readonly scope: "pre_tool" | "post_tool"
  readonly look: (toolName: string, input: object) => HookLine | undefined
}

export interface HookLine {
  /** A warning when it is absent. */
  readonly status?: string
  readonly content: string
}

export interface PreparedUse<Value> {
  readonly access: Access
  /** How the question for permission puts it. */
  readonly display: { readonly summary: string; readonly content?: string }
  readonly run: (effect: EffectEntry) => ToolResult<Value> | Promise<ToolResult<Value>>
}

export interface ToolResult<Value> {
  /** For the agent. */
  readonly value: Value
  /** For the transcript, in the form of the tool's kind. */
  readonly output?: unknown
  readonly outputText?: string
  readonly warnings?: readonly string[]
  /** Set when the step counts as failed all the same, such as a command that found an error. */
  readonly failure?: string
}

/** The agent reads why, and may try something else. */
export class ToolFailed extends Error {
  constructor(message: string, options?: ErrorOptions) {
    super(message, options)
    this.name = "ToolFailed"
  }
}
