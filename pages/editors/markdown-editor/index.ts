export { BubbleMenuEntries } from "./bubble-menu/BubbleMenuEntries.tsx"
export {
  FileMarkdownBubbleMenu,
  type FileMarkdownBubbleMenuProps
} from "./bubble-menu/FileMarkdownBubbleMenu.tsx"
export { BubbleMenuSeparator } from "./bubble-menu/processChildren.ts"
export { LateMarkdownEditor } from "./lateMarkdownEditor.ts"
export type { MarkdownEditorProps } from "./editor/MarkdownEditor.tsx"
export { computeSelection } from "./selection/computeSelection.ts"
export { getFormattedClipboardContent } from "./selection/clipboard.ts"
