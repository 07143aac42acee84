import type { editor as Editor } from "monaco-editor/editor/editor.api.js"
import { useEffect, useEffectEvent, useLayoutEffect, useMemo } from "react"
import { useSyntaxHighlighting } from "./colours/useSyntaxHighlighting.ts"
import { DefaultCodeEditorLoading } from "./DefaultCodeEditorLoading.tsx"
import { useEditorModule, type EditorModule } from "./editor-module/loadEditorModule.ts"
import { editorOptions } from "./editorOptions.ts"
import { FileTextView } from "./file/FileTextView.ts"
import type { SyncIdentifier } from "./file/haveSameSyncIdentifierFields.ts"
import { selectAndReveal } from "./file/selectAndReveal.ts"
import { usePlacedEditor } from "./usePlacedEditor.tsx"

export interface FileCodeEditorProps {
  /** Name or path. It tells the language. Another name is another file, unless an identifier says no. */
  readonly fileName: string
  readonly content: string
  /**
   * For a host that answers edits late. With it the editor takes a new `content` only together with a
   * new identifier, so that what the user writes meanwhile stays.
   */
  readonly syncIdentifier?: SyncIdentifier | undefined
  /** What people who don't see the editor hear. */
  readonly label: string
  readonly isReadOnly?: boolean | undefined
  /** More of the text is to come: the editor follows its end. */
  readonly isGenerating?: boolean | undefined
  /** Gets the whole text after each edit. */
  readonly onChange?: ((content: string) => void) | undefined
  /** Gets the editor once it shows the text, for actions and listeners of the host's own. */
  readonly onMount?:
    | ((editor: Editor.IStandaloneCodeEditor, module: EditorModule) => void)
    | undefined
  /** All four together select a range and bring it into view. They count from 1. */
  readonly revealLine?: number | undefined
  readonly revealStartColumn?: number | undefined
  readonly revealEndLine?: number | undefined
  readonly revealEndColumn?: number | undefined
}

/** Shows or edits the text of one file. It takes the size of what is around it. */
export function FileCodeEditor(props: FileCodeEditorProps) {
  const editorModule = useEditorModule()
  const isSettled = useSyntaxHighlighting()
  if (!editorModule || !isSettled) return <DefaultCodeEditorLoading />
  return <LoadedFileCodeEditor {...props} editorModule={editorModule} />
}

function LoadedFileCodeEditor({
  editorModule,
  fileName,
  content,
  syncIdentifier,
  label,
  isReadOnly = false,
  isGenerating = false,
  onChange,
  onMount,
  revealLine,
  revealStartColumn,
  revealEndLine,
  revealEndColumn
}: FileCodeEditorProps & { readonly editorModule: EditorModule }) {
  const tell = useEffectEvent((text: string) => onChange?.(text))
  const tellMounted = useEffectEvent((editor: Editor.IStandaloneCodeEditor) =>
    onMount?.(editor, editorModule)
  )

  const {
    placed: mounted,
    typography,
    place
  } = usePlacedEditor(editorModule, (element) => {
    const editor = editorModule.editor.create(element, { ...editorOptions, model: null })
    const text = new FileTextView(editorModule, editor, (content) => tell(content))
    const dispose = () => {
      text.dispose()
      editor.dispose()
    }
    return { editor, text, dispose }
  })

  useLayoutEffect(() => {
    mounted?.editor.updateOptions({
      ...typography,
      ariaLabel: label,
      readOnly: isReadOnly,
      domReadOnly: isReadOnly
    })
  }, [mounted, typography, label, isReadOnly])

  useLayoutEffect(() => {
    mounted?.text.show({ fileName, content, syncIdentifier, isGenerating })
  }, [mounted, fileName, content, syncIdentifier, isGenerating])

  useEffect(() => {
    if (mounted) tellMounted(mounted.editor)
  }, [mounted])

  const file = syncIdentifier?.id ?? fileName
  // Another file has another passage, even at the same place.
  const passage = useMemo(
    () =>
      revealLine && revealStartColumn && revealEndLine && revealEndColumn
        ? {
            file,
            line: revealLine,
            startColumn: revealStartColumn,
            endLine: revealEndLine,
            endColumn: revealEndColumn
          }
        : null,
    [file, revealLine, revealStartColumn, revealEndLine, revealEndColumn]
  )
  useEffect(() => {
    if (mounted && passage) selectAndReveal(mounted.editor, passage)
  }, [mounted, passage])

  return place
}
