export { SessionThread } from "./SessionThread.tsx"
