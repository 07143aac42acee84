export { AgentsCardGrid } from "./AgentsCardGrid.tsx"
export { loadAgentPage, loadAgentsPage } from "./loadAgentPages.ts"
export { agentRead, agentsRead, agentTemplatesRead } from "./reads.ts"
