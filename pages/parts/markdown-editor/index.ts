export { LateMarkdownEditor } from "./lateMarkdownEditor.ts"
export type { MarkdownEditorProps } from "./editor/MarkdownEditor.tsx"
