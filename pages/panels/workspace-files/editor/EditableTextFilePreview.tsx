/*
 * Shows a file's text in a code editor and passes on what happens in it: edits, the save shortcut,
 * the loss of focus and scrolling. Most of the wiring happens once, in mount, when the editor is
 * ready; later changes of the text or the selection reach it through effects that use the instance
 * kept in a ref. It holds no text of its own, so the caller has to feed each change back as text.
 */
import type { editor as Editor } from "monaco-editor/editor/editor.api.js"
import { useEffect, useLayoutEffect, useRef, useState } from "react"
import type { ScrollPosition } from "#shared/desktop/modules/index.ts"
import {
  FileCodeEditor,
  matchLineEndings,
  selectAndReveal,
  type EditorModule,
  type RevealRequest
} from "../../../base/code-editor/index.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { TabExitHint } from "./TabExitHint.tsx"

export interface EditableTextFilePreviewProps {
  readonly path: string
  readonly text: string
  readonly isReadOnly: boolean
  readonly labels: {
    /** What the editor is. */
    readonly editor: string
    readonly save: string
    readonly tabExitHint: string
  }
  readonly onChange: (text: string) => void
  readonly onSave: () => void
  /** The editor has lost the focus: what waits to be saved is saved at once. */
  readonly onFlush: () => void
  readonly revealLine?: number | undefined
  readonly revealStartColumn?: number | undefined
  readonly revealEndLine?: number | undefined
  readonly revealEndColumn?: number | undefined
  /** Selected when the editor opens, in place of the last scroll position, and with each new record again. */
  readonly selection?: RevealRequest | undefined
  readonly initialScroll?: ScrollPosition | undefined
  readonly onScrollChange?: ((position: ScrollPosition) => void) | undefined
}

/**
 * Kept as a pair because matching the line ends later needs the module as well as the editor.
 */
interface MountedEditor {
  readonly editor: Editor.IStandaloneCodeEditor
  readonly editorModule: EditorModule
}

/** The text of a file, to read and to edit. */
export function EditableTextFilePreview({
  path,
  text,
  isReadOnly,
  labels,
  onChange,
  onSave,
  onFlush,
  selection,
  initialScroll,
  onScrollChange,
  ...reveal
}: EditableTextFilePreviewProps) {
  const mounted = useRef<MountedEditor>(null)
  const [isTabExitHintShown, setIsTabExitHintShown] = useState(false)
  // The editor's listeners are added once but live through many renders, hence callbacks that stay
  // the same.
  const save = useSivoStableCallback(onSave)
  const flush = useSivoStableCallback(onFlush)
  const tellScroll = useSivoStableCallback((position: ScrollPosition) => onScrollChange?.(position))

  const mount = (editor: Editor.IStandaloneCodeEditor, editorModule: EditorModule) => {
    mounted.current = { editor, editorModule }
    editor.onDidFocusEditorText(() => setIsTabExitHintShown(true))
    editor.onDidBlurEditorText(() => setIsTabExitHintShown(false))
    matchLineEndings(editorModule, editor.getModel(), editor.getValue())
    // Of the whole widget, not just its text: going to the editor's own search box hides the hint
    // above but saves nothing yet.
    editor.onDidBlurEditorWidget(flush)
    if (selection) selectAndReveal(editor, selection)
    else if (initialScroll) {
      const { top, left } = initialScroll
      editor.setScrollPosition({ scrollTop: top, scrollLeft: left })
    }
    // Added after the opening position is set, so it is not listening yet while that happens.
    editor.onDidScrollChange(({ scrollTop, scrollLeft }) =>
      tellScroll({ top: scrollTop, left: scrollLeft })
    )
    editor.addAction({
      id: "oska-files.save",
      label: labels.save,
      keybindings: [editorModule.KeyMod.CtrlCmd | editorModule.KeyCode.KeyS],
      run: save
    })
  }
  // The agent may have given the file other line ends. The editor would write its own ones into all lines.
  useLayoutEffect(() => {
    // Empty until the editor has mounted; mount then matches the line ends itself.
    const { editor, editorModule } = mounted.current ?? {}
    if (editor && editorModule) matchLineEndings(editorModule, editor.getModel(), text)
  }, [text])
  // Compares records by identity: a new one for the same place selects it again. One that comes
  // before the editor is ready is left to mount.
  useEffect(() => {
    if (mounted.current && selection) selectAndReveal(mounted.current.editor, selection)
  }, [selection])

  return (
    <div className="flex size-full min-h-0 flex-col">
      <div className="min-h-0 flex-1">
        <FileCodeEditor
          fileName={path}
          label={labels.editor}
          content={text}
          isReadOnly={isReadOnly}
          onChange={onChange}
          onMount={mount}
          {...reveal}
        />
      </div>
      <TabExitHint hint={labels.tabExitHint} isShown={isTabExitHintShown && !isReadOnly} />
    </div>
  )
}
