import { useLayoutEffect, useState } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import { updateEditorState } from "../compare/updateEditorState.ts"
import { FileMarkdownEditor } from "./FileMarkdownEditor.ts"
import type { FileMarkdownEditorOptions } from "./FileMarkdownEditorOptions.ts"

export interface UseFileMarkdownEditorOptions extends Omit<FileMarkdownEditorOptions, "taskLabel"> {
  /** An earlier text of the file: the editor shows what has changed since, and nothing can be edited. */
  readonly comparedContent?: string | null | undefined
  /** Somebody else is writing the file. */
  readonly isGenerating?: boolean | undefined
}

/** The editor of one file, which follows what its owner says. */
export function useFileMarkdownEditor(options: UseFileMarkdownEditorOptions): FileMarkdownEditor {
  const t = useTranslations("MarkdownEditor")
  const { content, comparedContent, isGenerating = false, isReadOnly = false } = options
  const editorOptions = { ...options, taskLabel: t("task") }
  const [editor] = useState(() => new FileMarkdownEditor(editorOptions))
  const canEdit = !isReadOnly && !isGenerating && typeof comparedContent !== "string"
  useLayoutEffect(() => editor.setOptions(editorOptions))
  useLayoutEffect(() => {
    updateEditorState(editor, editor, content, comparedContent)
    editor.setEditable(canEdit)
  }, [editor, content, comparedContent, canEdit])
  return editor
}
