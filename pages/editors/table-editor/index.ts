export { copyWholeTable, type TableCopyFormat } from "./copying/copyWholeTable.ts"
export { LateTableFileEditor } from "./lateTableFileEditor.ts"
export { parseMarkdownTableWithStatus } from "./markdown/parseMarkdownTableWithStatus.ts"
