export { formatKnowledgeBaseDisplayLabel, isKnowledgeMetadataUri } from "./knowledgeLabels.ts"
export {
  resolveKnowledgeTopicTarget,
  type KnowledgeTarget,
  getKnowledgeTopicTarget,
  KNOWLEDGE_ENTRYPOINT_FILE_NAME
} from "./knowledgeTopics.ts"
export { documentLibraryHref, parseDoclibUri } from "./libraryDocuments.ts"
export {
  parseKnowledgeBaseLinkHref,
  type KnowledgeLinkTarget
} from "./parseKnowledgeBaseLinkHref.ts"
