export type { PendingAppCallsProps } from "./calls/PendingAppCalls.tsx"
export { WebAppsMenu, ChatApps } from "./lateWebApps.tsx"
