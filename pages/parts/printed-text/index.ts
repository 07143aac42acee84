export { printText } from "./printText.tsx"
export type { PrintedTextProps } from "./PrintedText.tsx"
