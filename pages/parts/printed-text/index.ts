export { printText } from "./printText.ts"
