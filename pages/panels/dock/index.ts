export { PanelDock } from "./bar/PanelDock.tsx"
export type { HeldKeys, PanelDockMenu, PanelDockMenuItem } from "./bar/PanelDockMenu.ts"
export { PanelDockMenus, usePanelCollectionHasItems } from "./bar/PanelDockMenus.tsx"
export { OnceSeen } from "./bar/OnceSeen.tsx"
export { PanelTabFrame } from "./bar/PanelTabFrame.tsx"
export { PrimaryMaximizeButton } from "./bar/PrimaryMaximizeButton.tsx"
export type { PanelContribution } from "./dock/PanelContribution.ts"
export { PanelDockProvider } from "./dock/PanelDockProvider.tsx"
export type { PanelActions, PanelTabSnapshot } from "./dock/createPanelActions.ts"
export { PANEL_NEW_TAB_KIND } from "./dock/newTab.ts"
export {
  usePanelActions,
  usePanelPresses,
  usePanelRootRef,
  usePanelVisibility
} from "./dock/panelHooks.ts"
export { usePanelSnapshot } from "./dock/PanelContext.ts"
export { NEW_PANEL_SIZE } from "./layout/edges.ts"
export { listGroups } from "./layout/findInLayout.ts"
export type { PanelState, PanelTab, PanelTabInput } from "./layout/PanelState.ts"
export { isPanelGroupVisible, type PanelView } from "./layout/PanelView.ts"
export { moduleSettingsSections } from "./module-settings/moduleSettingsForm.ts"
export { ModuleSettingsSection } from "./module-settings/ModuleSettingsSection.tsx"
export {
  oskaModuleSettingsStore,
  useStoredOskaModuleSettings
} from "./module-settings/useStoredOskaModuleSettings.ts"
export { connectOskaModule } from "./modules/connectOskaModule.ts"
export { makeRuntimes } from "./modules/makeRuntimes.ts"
export {
  ModuleContext,
  ModulePanelContext,
  moduleRuntimes,
  useOskaModule,
  usePanel,
  usePanelInput,
  type ModulePanel,
  type ModulePanelActions,
  type ModulePanelTab
} from "./modules/ModuleContext.ts"
export {
  ModuleRenderersContext,
  useModulePanels,
  useScopedModulePanels,
  type ModulePanelEntry
} from "./modules/modulePanels.tsx"
export type {
  ModuleCommandHost,
  ModuleCommandOutcome,
  ModuleRenderer,
  ModuleTranslator
} from "./modules/ModuleRenderer.ts"
export { answerTabRequests } from "./modules/tabChannels.ts"
export { useModuleCommandHost } from "./modules/useModuleCommandHost.ts"
export { useModuleTranslator } from "./modules/useModuleTranslator.ts"
export type { NewTabOffer } from "./new-tab/buildNewTabSections.ts"
export type { NewTabItemRow } from "./new-tab/newTabRows.ts"
export { PanelNewTabContent } from "./new-tab/PanelNewTabContent.tsx"
export { createPanelNewTabContribution } from "./new-tab/createPanelNewTabContribution.tsx"
export { useScopedModulePanelRequests } from "./requests/useScopedModulePanelRequests.ts"
export { PanelLayout } from "./view/PanelLayout.tsx"
