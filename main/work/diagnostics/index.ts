export { Diagnostics, type DiagnosticPart } from "./Diagnostics.ts"
