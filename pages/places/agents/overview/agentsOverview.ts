export { AgentsPage } from "./AgentsPage.tsx"
export { loadAgentsPage } from "./loadAgentsPage.ts"
