import type { ReactNode } from "react"
import type { OskaModule, OskaModuleScope } from "#shared/desktop/modules/index.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import type { IconComponent } from "../../../base/design-system/index.ts"
import type { ModulePanelActions } from "./ModuleContext.ts"

/** The page side of a module. */
export interface ModuleRenderer<Module extends OskaModule = OskaModule> {
  readonly module: Module
  readonly icon: IconComponent
  readonly panels: Readonly<Record<string, ModulePanelRenderer<Module>>>
  /** The English ones come with the module; those of other languages stand in the app's catalogue. */
  readonly texts: ModuleTexts
  /** What the page does for the module's commands, such as opening a link to a file in a tab. */
  readonly commands?: ModuleCommandRenderers<Module>
  /** What each setting action of the module does; one that fails rejects. */
  readonly settingActions?: Readonly<Record<string, ModuleSettingAction<Module>>>
}

export type ModuleCommandRenderers<Module extends OskaModule> = {
  readonly [Id in keyof Module["commands"]]?: ModuleCommandRenderer<Module, Id>
}

type InputOf<Module extends OskaModule, Id extends keyof Module["commands"]> = NonNullable<
  Module["commands"][Id]
>["input"]["Type"]

export interface ModuleCommandRenderer<
  Module extends OskaModule = OskaModule,
  Id extends keyof Module["commands"] = keyof Module["commands"]
> {
  readonly icon?: IconComponent
  /** In place of the title that the module defines. */
  title?(input: InputOf<Module, Id>, t: ModuleTranslator): string
  /** Commands of one group stand together. */
  group?(input: InputOf<Module, Id>, t: ModuleTranslator): string
  /** Never rejects. */
  execute(
    input: InputOf<Module, Id>,
    host: ModuleCommandHost<Module>
  ): Promise<ModuleCommandOutcome>
}

export interface ModuleCommandOutcome {
  readonly type: "completed" | "unavailable" | "busy"
}

/** What a command has at hand while no tab of its module needs to be open. */
export interface ModuleCommandHost<Module extends OskaModule = OskaModule> {
  /** The module's own tabs. */
  readonly panels: ModulePanelActions
  readonly rpc: RpcRuntime<Module["rpc"]>
  readonly t: ModuleTranslator
}

export type ModuleSettingAction<Module extends OskaModule = OskaModule> = (
  runtimeIn: (scope: OskaModuleScope) => RpcRuntime<Module["rpc"]>
) => Promise<void>

export interface ModulePanelRenderer<Module extends OskaModule = OskaModule> {
  readonly render: () => ReactNode
  /** Runs before a tab of the panel goes. */
  readonly onClose?: (
    runtime: RpcRuntime<Module["rpc"]>,
    instance: ModulePanelInstance
  ) => Promise<void>
}

export interface ModulePanelInstance {
  readonly moduleId: string
  readonly panelId: string
  readonly instanceId: string
  readonly scope: OskaModuleScope
}

/** By sections, which have the same names in the app's catalogue. Of two equal keys the last one counts. */
export type ModuleTexts = Readonly<Record<string, Readonly<Record<string, string>>>>

export type ModuleTranslator = (key: string, values?: Record<string, string | number>) => string
