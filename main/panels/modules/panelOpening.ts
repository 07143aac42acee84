import { Schema, type Effect, type Option } from "effect"
import type { ClientToolPermission } from "#shared/desktop/agent-runtime/appRequests.ts"
import type { TabRequest } from "#shared/desktop/modules/index.ts"
import type { OskaModuleAgentToolError } from "./agent-tools/OskaModuleAgentToolError.ts"

/** A panel that the agent wants to see open. */
export interface PanelOpenContext {
  /** The session's id, or the key of the work surface. */
  readonly codeSessionId: string
  readonly panelId: string
  readonly input: unknown
  readonly focus: boolean
  readonly placement?: TabRequest<"move">["target"]
}

export const PanelOpenOutcome = Schema.Struct({
  /** Where it opened. "app": in a tab of the app's own window. */
  target: Schema.String,
  instanceId: Schema.optionalKey(Schema.String),
  metadata: Schema.optionalKey(Schema.Record(Schema.String, Schema.Json))
})
export type PanelOpenOutcome = typeof PanelOpenOutcome.Type

export interface PanelDispatch {
  /** None when the module leaves its panels to the window. */
  readonly open: (
    moduleId: string,
    context: PanelOpenContext
  ) => Effect.Effect<Option.Option<PanelOpenOutcome>, OskaModuleAgentToolError>
  /** What the module says of a panel before it opens. Empty when it says nothing. */
  readonly resolvePermission: (
    moduleId: string,
    context: Pick<PanelOpenContext, "codeSessionId" | "input">
  ) => Effect.Effect<ClientToolPermission, OskaModuleAgentToolError>
}
