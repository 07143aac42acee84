export { Settings } from "./Settings.ts"
export { SettingsStore } from "./SettingsStore.ts"
