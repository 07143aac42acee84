export { printText } from "./printText.tsx"
