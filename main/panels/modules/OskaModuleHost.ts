import type { Effect, Layer, Schema, Scope, Stream } from "effect"
import type { Rpc, RpcGroup } from "effect/rpc"
import type { ClientToolPermission } from "#shared/desktop/agent-runtime/appRequests.ts"
import type { ModuleSettings, OskaModule } from "#shared/desktop/modules/index.ts"
import type { OskaModuleAgentToolError } from "./agent-tools/OskaModuleAgentToolError.ts"
import type { OskaModuleCommandResolver } from "./commands/defineOskaModuleCommandResolver.ts"
import type { OskaModuleSession } from "./OskaModuleSession.ts"
import type { PanelOpenContext, PanelOpenOutcome } from "./panelOpening.ts"

/** What is known of a module's host before it runs. */
export interface OskaModuleHostDefinition<Module extends OskaModule = OskaModule> {
  readonly module: Module
  /** What the agent may call. The runtime is told before any session is open. */
  readonly agentTools?: readonly ModuleAgentTool[]
  readonly panels?: {
    /** The module opens its panels itself when the agent asks for one. */
    readonly opener?: {
      /** What the agent may say, where that is not what a tab is opened with. */
      readonly input?: Schema.Codec<unknown, unknown>
    }
  }
}

/** The side of a module that runs in the main process. */
export interface OskaModuleHost<
  Services = never,
  Module extends OskaModule = OskaModule
> extends OskaModuleHostDefinition<Module> {
  /** Which of the module's commands fit something, such as a link. Asked without starting the module. */
  commandResolvers?(scope: ModuleScope<Module>): readonly OskaModuleCommandResolver<Services>[]
  /**
   * Begins the module's work for one scope, once somebody needs it. Everything in the effect's scope ends
   * with the session, with the account, or with the app.
   */
  start(
    scope: ModuleScope<Module>
  ): Effect.Effect<ModuleConnections<Module>, unknown, Services | Scope.Scope>
}

/** What a module gets for its scope. */
export interface ModuleScope<Module extends OskaModule = OskaModule> {
  readonly session: OskaModuleSession
  readonly storage: ModuleStorage
  readonly settings: {
    readonly get: () => ModuleSettings<Module>
    /** The current ones first. */
    readonly changes: Stream.Stream<ModuleSettings<Module>>
  }
}

/** One JSON value of a module for one scope. It goes with the session. */
export interface ModuleStorage {
  /** Undefined when nothing is stored, or nothing that can be read. */
  readonly read: Effect.Effect<unknown>
  readonly write: (value: Schema.Json) => Effect.Effect<void>
  /** Reads and writes with no other write in between. */
  readonly update: (change: (stored: unknown) => Schema.Json) => Effect.Effect<void>
}

/** What a running module does for others. */
export interface ModuleConnections<Module extends OskaModule = OskaModule> {
  /** Answers the module's group: `group.toLayer(…)`. */
  readonly rpc: Layer.Layer<Rpc.ToHandler<RpcGroup.Rpcs<Module["rpc"]>>>
  readonly panelOpener?: {
    readonly open: (
      context: PanelOpenContext
    ) => Effect.Effect<PanelOpenOutcome, OskaModuleAgentToolError>
    /** What a panel with this input is about to touch, for whoever has to allow it. */
    readonly resolvePermission?: (input: unknown) => ClientToolPermission
  }
  readonly agentTools?: {
    /** By the tool's own name. The input fits the tool's schema, and the answer has to. */
    readonly calls: Readonly<Record<string, AgentToolCall>>
    /** What a call is about to touch, for whoever has to allow it. */
    readonly resolvePermission?: (
      toolName: string,
      input: unknown,
      caller: AgentToolCaller
    ) => Effect.Effect<ClientToolPermission, unknown>
  }
  /** What the agent is told of the module's open tabs, by their instance. */
  readonly readTabMetadata?: (
    instanceIds: readonly string[]
  ) => Effect.Effect<ReadonlyMap<string, TabMetadata>>
}

export type TabMetadata = Readonly<Record<string, Schema.Json>>

export interface AgentToolCaller {
  /** The conversation that the agent works in, also for its helpers. */
  readonly rootSessionId: string
}

export type AgentToolCall<Input = never> = (
  input: Input,
  caller: AgentToolCaller
) => Effect.Effect<unknown, OskaModuleAgentToolError>

export interface ModuleAgentTool {
  /** Without the module's id, which stands before it for the agent. */
  readonly name: string
  readonly description: string
  readonly input: Schema.Codec<unknown, unknown>
  readonly output: Schema.Codec<unknown, unknown>
  /** What the agent reads when one of them does not fit; else what the schema says. */
  readonly invalidInput?: string
  readonly invalidOutput?: string
}

/** A module's scope is always there, and nobody else has to bring it. */
export function defineOskaModuleHost<Module extends OskaModule, Services = never>(
  host: OskaModuleHost<Services, Module>
): OskaModuleHost<Exclude<Services, Scope.Scope>, Module> {
  return host as OskaModuleHost<Exclude<Services, Scope.Scope>, Module>
}
