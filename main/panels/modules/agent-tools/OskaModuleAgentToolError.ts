import { Data } from "effect"

/** A module's tool did not do what the agent asked. The agent reads both. */
export class OskaModuleAgentToolError extends Data.TaggedError("OskaModuleAgentToolError")<{
  /** Such as "not_found": what agents act on. */
  readonly code: string
  readonly message: string
}> {}
