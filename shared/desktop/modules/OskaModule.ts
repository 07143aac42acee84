import type { Schema } from "effect"
import type { RpcGroup } from "effect/rpc"
import type { OskaModuleScope } from "./OskaModuleScope.ts"

/**
 * A feature with a host in the main process, once for each scope, and a page side that draws its
 * panels, offers its commands and shows its settings. Both sides share this record. Titles and other
 * texts are keys of the module's own texts.
 */
export interface OskaModule {
  readonly id: string
  readonly scopes: readonly OskaModuleScope["_tag"][]
  /** What the host answers on the module's port. */
  readonly rpc: RpcGroup.Any
  readonly panels: Readonly<Record<string, OskaPanelDefinition>>
  readonly commands: Readonly<Record<string, OskaCommandDefinition>>
  /** Must take an empty record: what is set at the start. */
  readonly settings?: Schema.Codec<unknown, unknown>
  readonly settingActions?: Readonly<Record<string, OskaSettingAction>>
}

export interface OskaPanelDefinition {
  readonly title: string
  /** The edge of the page at which it opens. */
  readonly location: "right"
  /** Whether several tabs of the panel may be open. */
  readonly allowMultiple: boolean
  /** The command whose keys open the panel. */
  readonly openCommandId?: string
  /** Only the page's features open it: nobody asks for a tab with nothing to show. */
  readonly opensWithFeaturesOnly?: true
  /** What a tab of the panel may be opened with. */
  readonly input?: Schema.Codec<unknown, unknown>
}

export interface OskaCommandDefinition {
  readonly title: string
  readonly description: string
  readonly input: Schema.Codec<unknown, unknown>
}

/** Done once, from the settings, after a question. */
export interface OskaSettingAction {
  readonly title: string
  readonly description: string
  readonly confirmationTitle: string
  readonly confirmationDescription: string
  readonly successMessage: string
  readonly failureMessage: string
  readonly destructive: boolean
}

export function defineOskaModule<const Module extends OskaModule>(module: Module): Module {
  return module
}
