export { terminalRenderer } from "./terminalRenderer.tsx"
