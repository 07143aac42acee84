export { loadKnowledgePage } from "./loadKnowledgePage.ts"
export { KNOWLEDGE_ROUTE, parseKnowledgeReaderRoute } from "./parseKnowledgeReaderRoute.ts"
export { knowledgeReaderNodeRead, knowledgeRouteAccessRead } from "./reads.ts"
export {
  KnowledgeDetailLoading,
  KnowledgeLoading,
  KnowledgePending,
  KnowledgeRowSkeleton
} from "./KnowledgePending.tsx"
