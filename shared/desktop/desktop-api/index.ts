export type {
  DesktopAPI,
  DesktopFacts,
  HandlerPair,
  ModulePanelRequests,
  ModulePanelSwitch
} from "./DesktopAPI.ts"
export type { DesktopApiError } from "./DesktopApiError.ts"
