import { createMarkdownDiff } from "./createMarkdownDiff.ts"

export interface ComparingEditor {
  /** Null in an editor of something else. */
  readonly markdown: object | null
  readonly setEditable: (isEditable: boolean) => void
}

/** None of them tells the owner of a change. */
export interface ContentCommands {
  readonly setContent: (markdown: string) => void
  readonly showComparison: (markedMarkdown: string, markdown: string) => void
}

/** Shows the file, or how it differs from an earlier text. False: the editor shows what it did before. */
export function updateEditorState(
  editor: ComparingEditor,
  commands: ContentCommands,
  markdownContent: string,
  comparedMarkdownContent: string | null | undefined
): boolean {
  try {
    const isComparing = typeof comparedMarkdownContent === "string"
    if (isComparing && editor.markdown) {
      const marked = createMarkdownDiff({
        deletedContent: comparedMarkdownContent,
        insertedContent: markdownContent
      })
      commands.showComparison(marked, markdownContent)
    } else commands.setContent(markdownContent)
    if (isComparing) editor.setEditable(false)
    return true
  } catch {
    return false
  }
}
