export type { DiagnosticsBundle, QuietCategory } from "./bundle.ts"
export { MeetingDiagnostics } from "./MeetingDiagnostics.ts"
