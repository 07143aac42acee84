import { Schema } from "effect"
import { createContext, useContext, useMemo } from "react"
import type { OskaModule, OskaModuleScope } from "#shared/desktop/modules/index.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { captureException } from "../../../base/telemetry/index.ts"
import { connectOskaModule } from "./connectOskaModule.ts"
import { makeRuntimes } from "./makeRuntimes.ts"
import type { ModuleTranslator } from "./ModuleRenderer.ts"

/** The page's clients of all module hosts. */
export const moduleRuntimes = makeRuntimes(connectOskaModule, ({ error, ...tags }) =>
  captureException(error, { tags })
)

interface ModuleContextValue {
  readonly module: OskaModule
  readonly scope: OskaModuleScope
  readonly rpc: unknown
  readonly t: ModuleTranslator
}

export const ModuleContext = createContext<ModuleContextValue | null>(null)

/** For the components of a module: its host in the scope that they are shown for, and its texts. */
export function useOskaModule<Module extends OskaModule>(module: Module) {
  const context = useContext(ModuleContext)
  if (!context) throw new Error("Oska module hooks only work inside a module renderer")
  const { module: own, scope, t } = context
  if (own.id !== module.id) {
    throw new Error(`Expected Oska module ${own.id}, received ${module.id}`)
  }
  const rpc = context.rpc as RpcRuntime<Module["rpc"]>
  return useMemo(() => ({ id: own.id, scope, rpc, t }), [own.id, scope, rpc, t])
}

/** An open tab of the module. */
export interface ModulePanelTab {
  readonly panelId: string
  readonly instanceId: string
  readonly tabId: string
  readonly input: unknown
  readonly preview: boolean
}

/** Each tells whether it could. */
export interface ModulePanelActions {
  readonly open: (panel: {
    readonly panelId: string
    readonly instanceId: string
    readonly input?: unknown
    readonly title?: string
    readonly preview?: boolean
  }) => boolean
  readonly update: (
    tab: Pick<ModulePanelTab, "tabId">,
    update: { readonly input?: unknown; readonly title?: string; readonly preview?: boolean }
  ) => boolean
  readonly focus: (tab: Pick<ModulePanelTab, "tabId">) => boolean
  readonly getTabs: () => readonly ModulePanelTab[]
  readonly getFocusedTab: () => ModulePanelTab | null
}

export interface ModulePanel {
  /** The instance that the tab shows. */
  readonly id: string
  readonly visible: boolean
  readonly input: unknown
  readonly actions: {
    readonly close: () => void
    readonly openUri: (url: string) => void
    /** The module's own tabs. */
    readonly panels: ModulePanelActions
  }
}

export const ModulePanelContext = createContext<ModulePanel | null>(null)

/** The tab that is being drawn. */
export function usePanel(): ModulePanel {
  const panel = useContext(ModulePanelContext)
  if (!panel) throw new Error("usePanel must be used within a module panel")
  return panel
}

/** What the tab was opened with. Throws when that does not fit the schema. */
export function usePanelInput<Input>(schema: Schema.Codec<Input, unknown>): Input {
  const { input } = usePanel()
  return useMemo(
    () =>
      input === undefined
        ? Schema.decodeUnknownSync(schema)(undefined)
        : Schema.decodeUnknownSync(Schema.toCodecJson(schema))(input),
    [input, schema]
  )
}
