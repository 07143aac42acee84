export { AgentBuilderRoute } from "./AgentBuilderRoute.tsx"
export { loadAgentPage } from "./loadAgentPage.ts"
