import { Context, Data, Effect, Layer } from "effect"
import type { JsonSchema } from "#shared/helpers/json-schema/index.ts"

/** A tool of a program that runs on the user's machine. */
export interface LocalMcpTool {
  /** The name that the user has given to the program. */
  readonly server: string
  readonly name: string
  readonly description: string
  readonly inputSchema: JsonSchema
  /** "always" when the user lets it run without being asked. */
  readonly approval: "always" | "ask"
}

export class LocalMcpUnavailable extends Data.TaggedError("LocalMcpUnavailable")<{
  readonly message: string
}> {}

/** Somebody has said no to a call. */
export class LocalMcpCallRefused extends Data.TaggedError("LocalMcpCallRefused")<{
  readonly code: string
  readonly message: string
}> {}

/** The programs on the user's machine that lend their tools to the assistant. */
export class LocalMcpHost extends Context.Service<
  LocalMcpHost,
  {
    readonly isOn: Effect.Effect<boolean>
    readonly listTools: Effect.Effect<readonly LocalMcpTool[], LocalMcpUnavailable>
  }
>()("app-provided-tools/LocalMcpHost") {
  /** Nothing brings calls to such programs yet. */
  static readonly off = Layer.succeed(LocalMcpHost, {
    isOn: Effect.succeed(false),
    listTools: Effect.succeed([])
  })
}
