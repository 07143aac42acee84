export { useMeetingDiagnostics, type MeetingDiagnosticsAccess } from "./useMeetingDiagnostics.ts"
export { useSaveMeetingDiagnostics } from "./useSaveMeetingDiagnostics.ts"
