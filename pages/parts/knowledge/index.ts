export {
  getFileNavigationPathKey,
  type FileNavigation,
  type FileNavigationEntry,
  type FileNavigationNode
} from "./fileNavigation.ts"
export { KnowledgeEntryLexicon } from "./KnowledgeEntryLexicon.tsx"
export { formatKnowledgeBaseDisplayLabel, isKnowledgeMetadataUri } from "./knowledgeLabels.ts"
export {
  getKnowledgeBaseFileName,
  getKnowledgeHref,
  KNOWLEDGE_ROUTE,
  toKnowledgeRoutePath
} from "./knowledgePages.ts"
export {
  createKnowledgeTopicInlineTagChunk,
  getKnowledgeTopicTarget,
  resolveKnowledgeTopicTarget,
  type KnowledgeTarget
} from "./knowledgeTopics.ts"
export { documentLibraryHref, parseDoclibUri } from "./libraryDocuments.ts"
export {
  parseKnowledgeBaseLinkHref,
  parseKnowledgeBaseLinkHrefForRoot,
  toKnowledgeUri,
  type KnowledgeLinkTarget
} from "./parseKnowledgeBaseLinkHref.ts"
export {
  KNOWLEDGE_DOCUMENT_SPECIAL_URI_KIND,
  resolveDynamicSpecialUriReference
} from "./resolveDynamicSpecialUriReference.ts"
export { resolveRelativePathSegments } from "./resolveRelativePathSegments.ts"
export { useKnowledgeNavigation } from "./useKnowledgeNavigation.ts"
