export { LateTableFileEditor } from "./lateTableFileEditor.ts"
export { parseMarkdownTableWithStatus } from "./markdown/parseMarkdownTableWithStatus.ts"
