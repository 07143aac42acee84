import type { editor as Editor } from "monaco-editor/editor/editor.api.js"
import { useEffect, useEffectEvent, useLayoutEffect } from "react"
import { useSyntaxHighlighting } from "./colours/useSyntaxHighlighting.ts"
import { DefaultCodeEditorLoading } from "./DefaultCodeEditorLoading.tsx"
import { DiffTexts } from "./diff/DiffTexts.ts"
import { makeCollapsedOriginalInputInert } from "./diff/makeCollapsedOriginalInputInert.ts"
import { useEditorModule, type EditorModule } from "./editor-module/loadEditorModule.ts"
import { editorOptions } from "./editorOptions.ts"
import { usePlacedEditor } from "./usePlacedEditor.tsx"

export interface FileDiffEditorProps {
  /** Name or path. It tells the language. */
  readonly fileName: string
  readonly original: string
  readonly modified: string
  /** What people who don't see the editor hear, for each side. */
  readonly originalLabel: string
  readonly modifiedLabel: string
  /** Over those that all editors have. Nothing can be edited unless they say so. */
  readonly options?: Editor.IDiffEditorOptions | undefined
  /** Gets the whole modified text after each edit. */
  readonly onChange?: ((modified: string) => void) | undefined
  /** The editor is there, and soon its texts. */
  readonly onMount?:
    | ((editor: Editor.IStandaloneDiffEditor, editorModule: EditorModule) => void)
    | undefined
}

/** Compares two versions of a file. It takes the size of what is around it. */
export function FileDiffEditor(props: FileDiffEditorProps) {
  const editorModule = useEditorModule()
  const isSettled = useSyntaxHighlighting()
  if (!editorModule || !isSettled) return <DefaultCodeEditorLoading />
  return <LoadedFileDiffEditor {...props} editorModule={editorModule} />
}

function LoadedFileDiffEditor({
  editorModule,
  fileName,
  original,
  modified,
  originalLabel,
  modifiedLabel,
  options,
  onChange,
  onMount
}: FileDiffEditorProps & { readonly editorModule: EditorModule }) {
  const tell = useEffectEvent((text: string) => onChange?.(text))
  const tellMounted = useEffectEvent((editor: Editor.IStandaloneDiffEditor) =>
    onMount?.(editor, editorModule)
  )

  const {
    placed: mounted,
    typography,
    place
  } = usePlacedEditor(editorModule, (element) => {
    const editor = editorModule.editor.createDiffEditor(element, {
      ...editorOptions,
      readOnly: true
    })
    const texts = new DiffTexts(editorModule, editor, (text) => tell(text))
    makeCollapsedOriginalInputInert(editor)
    const dispose = () => {
      texts.dispose()
      editor.dispose()
    }
    return { editor, texts, dispose }
  })

  useLayoutEffect(() => {
    const all: Editor.IDiffEditorConstructionOptions = {
      ...options,
      ...typography,
      originalAriaLabel: originalLabel,
      modifiedAriaLabel: modifiedLabel
    }
    mounted?.editor.updateOptions(all)
  }, [mounted, options, typography, originalLabel, modifiedLabel])

  useLayoutEffect(() => {
    mounted?.texts.show({ fileName, original, modified })
  }, [mounted, fileName, original, modified])

  useEffect(() => {
    if (mounted) tellMounted(mounted.editor)
  }, [mounted])

  const emptySide = original === "" ? "original" : modified === "" ? "modified" : undefined
  return (
    <div className="contents" data-sivo-empty-side={emptySide}>
      {place}
    </div>
  )
}
