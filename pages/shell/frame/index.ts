export { beginAgain } from "./root/beginAgain.ts"
export { SpaApp } from "./root/SpaApp.tsx"
export { sendTelemetry } from "./telemetry/sendTelemetry.ts"
