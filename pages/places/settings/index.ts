export { FontSizeCommands } from "./appearance/FontSizeCommands.tsx"
export { ThemeCommand } from "./appearance/ThemeCommand.tsx"
export { WendleProfileDialog } from "./dialog/WendleProfileDialog.tsx"
