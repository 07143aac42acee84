export { loadKnowledgePage } from "./loadKnowledgePage.ts"
export {
  KnowledgeDetailLoading,
  KnowledgeLoading,
  KnowledgePending,
  KnowledgeRowSkeleton
} from "./KnowledgePending.tsx"
export { KnowledgeRoute } from "./KnowledgeRoute.tsx"
export { parseKnowledgeReaderRoute } from "./parseKnowledgeReaderRoute.ts"
export { knowledgeReaderNodeRead, knowledgeRouteAccessRead } from "./reads.ts"
