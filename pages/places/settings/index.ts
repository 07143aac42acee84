export { FontSizeCommands } from "./appearance/FontSizeCommands.tsx"
export { WendleProfileDialog } from "./dialog/WendleProfileDialog.tsx"
