export { PendingAppCalls } from "./calls/latePendingAppCalls.ts"
export { WebAppsMenu, ChatApps } from "./lateWebApps.tsx"
