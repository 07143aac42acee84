export {
  KnowledgeBreadcrumb,
  type KnowledgeBreadcrumbHandle,
  type KnowledgeCrumb
} from "./KnowledgeBreadcrumb.tsx"
export { KnowledgeBasePanel } from "./panel/lateKnowledgeBasePanel.ts"
export { CommentedKnowledgeText } from "./text/CommentedKnowledgeText.tsx"
export { KnowledgeLinksContext, KnowledgeTextLink } from "./text/KnowledgeTextLink.tsx"
export { LongMarkdown } from "./text/LongMarkdown.tsx"
export { resolveKnowledgeLink, type KnowledgeLink } from "./text/resolveKnowledgeLink.ts"
