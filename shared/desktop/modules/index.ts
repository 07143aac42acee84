export { defineOskaModule } from "./OskaModule.ts"
export type {
  OskaCommandDefinition,
  OskaModule,
  OskaPanelDefinition,
  OskaSettingAction
} from "./OskaModule.ts"
export { codeSessionScope, OskaModuleScope, oskaModuleScopeKey } from "./OskaModuleScope.ts"
export { makeOskaModuleSettingsStore } from "./moduleSettings.ts"
export type { OskaModuleSettingsStore, StoredModuleSettings } from "./moduleSettings.ts"
export {
  decodeTabMessage,
  isPortMessage,
  OskaModuleChannels,
  portMessage,
  tabMessage
} from "./moduleTransport.ts"
export type { OskaModuleConnection, OskaModuleTransport, TabMessage } from "./moduleTransport.ts"
export { tabRequests } from "./tabRequests.ts"
export type { TabAnswer, TabRequest, TabRequestName } from "./tabRequests.ts"
