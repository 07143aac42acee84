import type { ReactNode } from "react"
import { createTranslator } from "use-intl/core"
import type { OskaModule, OskaModuleScope } from "#shared/desktop/modules/index.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import type { IconComponent } from "../../../base/design-system/index.ts"

/** The page side of a module. */
export interface ModuleRenderer<Module extends OskaModule = OskaModule> {
  readonly module: Module
  readonly icon: IconComponent
  readonly panels: Readonly<Record<string, ModulePanelRenderer<Module>>>
  readonly translations: ModuleTranslations
  /** What each setting action of the module does; one that fails rejects. */
  readonly settingActions?: Readonly<Record<string, ModuleSettingAction<Module>>>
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

type Texts = Readonly<Record<string, string>>

/** The module's own texts by language. What a language lacks is said in English. */
export interface ModuleTranslations {
  readonly en: Texts
  readonly [locale: string]: Texts
}

export type ModuleTranslator = (key: string, values?: Record<string, string | number>) => string

export function moduleTranslator(
  { translations }: Pick<ModuleRenderer, "translations">,
  locale: string
): ModuleTranslator {
  const messages: Texts = { ...translations.en, ...translations[locale] }
  return createTranslator({ locale, messages })
}
