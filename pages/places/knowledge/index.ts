export { loadKnowledgePage } from "./loadKnowledgePage.ts"
export { KnowledgePending } from "./KnowledgePending.tsx"
export { sendUnsavedKnowledge } from "./document/knowledgeDrafts.ts"
export { KnowledgeRoute } from "./KnowledgeRoute.tsx"
