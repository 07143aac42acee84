import type { editor as Editor } from "monaco-editor/editor/editor.api.js"
import { findLanguage } from "../editor-module/findLanguage.ts"
import type { EditorModule } from "../editor-module/loadEditorModule.ts"
import {
  haveSameSyncIdentifierFields,
  type SyncIdentifier
} from "./haveSameSyncIdentifierFields.ts"
import { readText, replaceText } from "./modelText.ts"
import {
  reduceFileCodeEditorAutoScrollState,
  type FileCodeEditorAutoScrollAction,
  type FileCodeEditorAutoScrollState
} from "./reduceFileCodeEditorAutoScrollState.ts"

/** What an editor is to show. */
export interface FileText {
  readonly fileName: string
  readonly content: string
  readonly syncIdentifier?: SyncIdentifier | undefined
  readonly isGenerating: boolean
}

/** Keeps one editor at the text that its host gives, and follows its end while it is being written. */
export class FileTextView {
  readonly #module: EditorModule
  readonly #editor: Editor.ICodeEditor
  readonly #tell: (content: string) => void
  #shown: FileText | null = null
  #isTakingText = false
  #scroll: FileCodeEditorAutoScrollState = {
    hasUserScrolled: false,
    wasGenerating: false,
    isProgrammaticScroll: false,
    lastSyncedContent: ""
  }

  /** `tell` gets the whole text after each edit of the user. */
  constructor(
    editorModule: EditorModule,
    editor: Editor.ICodeEditor,
    tell: (content: string) => void
  ) {
    this.#module = editorModule
    this.#editor = editor
    this.#tell = tell
    editor.onDidChangeModelContent(() => this.#tellEdit())
    editor.onDidScrollChange(({ scrollTop, scrollTopChanged, scrollHeight }) => {
      // A scrollbar that comes or goes moves the end, and the view with it.
      const isAtEnd = scrollTop + editor.getLayoutInfo().height >= scrollHeight - 1
      if (scrollTopChanged && !isAtEnd && !this.#scroll.isProgrammaticScroll) {
        this.#act("USER_SCROLLED")
      }
    })
  }

  show(next: FileText): void {
    const previous = this.#shown
    this.#shown = next
    if (next.isGenerating && !this.#scroll.wasGenerating) this.#act("GENERATION_STARTED")
    const isFollowing = this.#scroll.wasGenerating && !this.#scroll.hasUserScrolled
    if (isFollowing) this.#act("PROGRAMMATIC_SCROLL_START")
    this.#showText(previous, next)
    if (isFollowing) {
      this.#editor.setScrollTop(this.#editor.getScrollHeight())
      this.#act("PROGRAMMATIC_SCROLL_END")
    }
    if (!next.isGenerating && this.#scroll.wasGenerating) this.#act("GENERATION_FINISHED")
  }

  dispose(): void {
    this.#editor.getModel()?.dispose()
  }

  #showText(previous: FileText | null, next: FileText): void {
    const model = this.#editor.getModel()
    if (!previous || !model || keyOf(previous) !== keyOf(next)) {
      this.#open(next)
      return
    }
    if (previous.fileName !== next.fileName) {
      const language = this.#readAs(next.fileName, model.getLineContent(1))
      this.#module.editor.setModelLanguage(model, language)
    }
    // Without a new identifier this is what the user wrote a moment ago, and may be behind by now.
    const isEcho =
      next.syncIdentifier && !next.isGenerating && haveSameSyncIdentifierFields(previous, next)
    if (isEcho || next.content === this.#scroll.lastSyncedContent) return
    this.#isTakingText = true
    replaceText(model, this.#scroll.lastSyncedContent, next.content)
    this.#isTakingText = false
    this.#sync(next.content)
  }

  #open({ fileName, content }: FileText): void {
    const language = this.#readAs(fileName, /^.*/.exec(content)?.[0] ?? "")
    const last = this.#editor.getModel()
    const hasFocus = this.#editor.hasTextFocus()
    // The placeholder is chosen anew only for another version number, and every text begins with one.
    this.#editor.setModel(null)
    this.#editor.setModel(this.#module.editor.createModel(content, language))
    if (hasFocus) this.#editor.focus()
    last?.dispose()
    this.#sync(content)
  }

  #readAs(fileName: string, firstLine: string): string {
    const language = findLanguage(this.#module, fileName, firstLine)
    // Prose has a line for each paragraph, code has lines of its own.
    this.#editor.updateOptions({ wordWrap: proseLanguages.has(language) ? "on" : "off" })
    return language
  }

  #tellEdit(): void {
    const model = this.#editor.getModel()
    if (this.#isTakingText || !model) return
    const content = readText(model)
    this.#sync(content)
    this.#tell(content)
  }

  #sync(content: string): void {
    this.#reduce({ type: "CONTENT_SYNCED", content })
  }

  #act(type: Exclude<FileCodeEditorAutoScrollAction["type"], "CONTENT_SYNCED">): void {
    this.#reduce({ type })
  }

  #reduce(action: FileCodeEditorAutoScrollAction): void {
    this.#scroll = reduceFileCodeEditorAutoScrollState(this.#scroll, action)
  }
}

const proseLanguages = new Set(["plaintext", "markdown", "mdx", "restructuredtext", "latex"])

function keyOf({ fileName, syncIdentifier }: FileText): string {
  return syncIdentifier?.id ?? fileName
}
