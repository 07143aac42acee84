import type { editor as Editor } from "monaco-editor/editor/editor.api.js"
import { findLanguage } from "../editor-module/findLanguage.ts"
import type { EditorModule } from "../editor-module/loadEditorModule.ts"
import { matchLineEndings } from "../file/matchLineEndings.ts"
import { readText, replaceText } from "../file/modelText.ts"

/** Then the texts are shown, and what differs is marked later. */
const LONGEST_WAIT_MS = 300

/** Two versions of one file. */
export interface FileVersions {
  readonly fileName: string
  readonly original: string
  readonly modified: string
}

/** Keeps a diff editor at the two texts that its host gives. */
export class DiffTexts {
  readonly #module: EditorModule
  readonly #editor: Editor.IDiffEditor
  readonly #tell: (modified: string) => void
  #shown: FileVersions | null = null
  #models: Editor.IDiffEditorModel | null = null
  #compared: Editor.IDiffEditorViewModel | null = null
  #isTakingText = false

  /** `tell` gets the whole modified text after each edit of the user. */
  constructor(
    editorModule: EditorModule,
    editor: Editor.IDiffEditor,
    tell: (modified: string) => void
  ) {
    this.#module = editorModule
    this.#editor = editor
    this.#tell = tell
    editor.getModifiedEditor().onDidChangeModelContent(() => this.#tellEdit())
  }

  show(next: FileVersions): void {
    const shown = this.#shown
    const models = this.#models
    this.#shown = next
    if (!shown || !models || shown.fileName !== next.fileName) {
      this.#open(next)
      return
    }
    this.#isTakingText = true
    for (const side of ["original", "modified"] as const) {
      if (shown[side] === next[side]) continue
      replaceText(models[side], shown[side], next[side])
      matchLineEndings(this.#module, models[side], next[side])
    }
    this.#isTakingText = false
  }

  dispose(): void {
    this.#editor.setModel(null)
    this.#compared?.dispose()
    this.#compared = null
    this.#models?.original.dispose()
    this.#models?.modified.dispose()
    this.#models = null
  }

  #open({ fileName, original, modified }: FileVersions): void {
    this.dispose()
    const language = findLanguage(this.#module, fileName, modified || original)
    const { createModel } = this.#module.editor
    this.#models = {
      original: createModel(original, language),
      modified: createModel(modified, language)
    }
    void this.#compare(this.#models, language)
  }

  /**
   * The inline view draws lines that are gone only once: it must know the language by then. And what is
   * already compared does not move when lines fold.
   */
  async #compare(models: Editor.IDiffEditorModel, language: string): Promise<void> {
    await this.#module.editor.colorize("", language, {})
    if (this.#models !== models) return
    const compared = this.#editor.createViewModel(models)
    this.#compared = compared
    await Promise.race([
      compared.waitForDiff(),
      new Promise((resolve) => setTimeout(resolve, LONGEST_WAIT_MS))
    ])
    if (this.#compared === compared) this.#editor.setModel(compared)
  }

  #tellEdit(): void {
    const model = this.#models?.modified
    if (this.#isTakingText || !model || !this.#shown) return
    const modified = readText(model)
    this.#shown = { ...this.#shown, modified }
    this.#tell(modified)
  }
}
