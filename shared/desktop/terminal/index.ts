export { clipboardImageExtensions } from "./clipboardImageExtensions.ts"
export { DRAWN_STEP_CHARS } from "./drawnStep.ts"
export { migrateLegacyTerminalSettings } from "./migrateLegacyTerminalSettings.ts"
export {
  answersToPending,
  readTerminalResponses,
  type TerminalResponse
} from "./terminalResponses.ts"
export { terminalFontSizes, terminalSettingsCodec } from "./terminalSettings.ts"
