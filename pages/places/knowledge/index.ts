export { loadKnowledgePage } from "./loadKnowledgePage.ts"
export { KnowledgePending } from "./KnowledgePending.tsx"
export { KnowledgeRoute } from "./KnowledgeRoute.tsx"
