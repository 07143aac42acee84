export { BubbleMenuEntries } from "./bubble-menu/BubbleMenuEntries.tsx"
export {
  FileMarkdownBubbleMenu,
  type FileMarkdownBubbleMenuProps
} from "./bubble-menu/FileMarkdownBubbleMenu.tsx"
export { BubbleMenuSeparator } from "./bubble-menu/processChildren.ts"
export { LateMarkdownEditor } from "./lateMarkdownEditor.ts"
export type { MarkdownEditorProps } from "./editor/MarkdownEditor.tsx"
