import type { EditorContent } from "../content/EditorContent.ts"
import { isBlank } from "../content/joinMessages.ts"
import type { RichTextEditorHandle } from "../editor/RichTextEditorHandle.ts"

type Editor = Pick<RichTextEditorHandle, "getContent" | "setContent">

/** The way back through earlier prompts. It begins only in an empty field, so that no text is lost. */
export class PromptHistory {
  #prompts: readonly EditorContent[] = []
  #index = 0
  /** As the editor gives it back. Once the user has changed it, it is a text like any other. */
  #shown: EditorContent | null = null

  isBrowsing(editor: Editor): boolean {
    return this.#shown !== null && this.#shown === editor.getContent()
  }

  /** Tells whether there was one to move to. */
  move(
    direction: "previous" | "next",
    editor: Editor,
    getPrompts: () => readonly EditorContent[]
  ): boolean {
    if (!this.isBrowsing(editor)) {
      if (direction === "next" || !isBlank(editor.getContent())) return false
      this.#prompts = getPrompts()
      this.#index = this.#prompts.length
    }
    const index = this.#index + (direction === "next" ? 1 : -1)
    if (index < 0) return true
    const prompt = this.#prompts[index]
    if (!prompt && this.#prompts.length === 0) return false
    editor.setContent(prompt ?? [])
    this.#index = index
    this.#shown = prompt ? editor.getContent() : null
    return true
  }
}
