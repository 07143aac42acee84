export { migrateLegacyTerminalSettings, migratePalette } from "./migrateLegacyTerminalSettings.ts"
export { terminalSettingsCodec } from "./terminalSettings.ts"
