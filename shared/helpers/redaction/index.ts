export {
  type JsonValue,
  scrubAttributes,
  scrubDiagnosticValue,
  scrubSentryText
} from "./scrubRecords.ts"
export { flagValueName } from "./redactCommandFlags.ts"
export { isCountLabel, isSecretKey, keyWordsWithoutNumber } from "./secretNames.ts"
export { isSecretValue } from "./secretValues.ts"
export { scrubText } from "./scrubText.ts"
export { toPathsOnly } from "./toPathsOnly.ts"
export { scrubReport } from "./scrubReport.ts"
