export {
  type JsonValue,
  scrubAttributes,
  scrubDiagnosticValue,
  scrubSentryText
} from "./scrubRecords.ts"
export { scrubText } from "./scrubText.ts"
export { toPathsOnly } from "./toPathsOnly.ts"
export { scrubReport } from "./scrubReport.ts"
