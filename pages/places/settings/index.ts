export { FontSizeCommands } from "./appearance/FontSizeCommands.tsx"
export { openSettings, type SettingsPlace } from "./dialog/settingsPlace.ts"
export { WendleProfileDialog } from "./dialog/WendleProfileDialog.tsx"
export { ProfileSidebarMenu } from "./SettingsSection.ts"
