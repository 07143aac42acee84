export type { DesktopAPI, DesktopFacts, HandlerPair } from "./DesktopAPI.ts"
export type { DesktopApiError } from "./DesktopApiError.ts"
