import type { HighlighterCore } from "shiki/core"
import type { EditorModule } from "../editor-module/loadEditorModule.ts"
import { codeThemes } from "./codeThemes.ts"
import { EDITOR_THEMES, type ThemeType } from "./editorColours.ts"
import { registerSyntaxTheme } from "./registerSyntaxTheme.ts"

/** Set once the highlighter's themes are registered, for the whole page. */
let highlighter: HighlighterCore | null = null
let initializing: Promise<void> | null = null

export function isHighlighting(): boolean {
  return highlighter !== null
}

/** Gives the editor the highlighter's themes and grammars in place of its own. */
export function initializeHighlighting(editorModule: EditorModule): Promise<void> {
  return (initializing ??= initialize(editorModule))
}

async function initialize(editorModule: EditorModule): Promise<void> {
  try {
    const [{ getHighlighter }, { registerGrammars }] = await Promise.all([
      import("./highlighter.ts"),
      import("./registerGrammars.ts"),
      registerSyntaxTheme(editorModule, codeThemes)
    ])
    const created = await getHighlighter()
    registerGrammars(editorModule, created)
    highlighter = created
  } catch (error) {
    // The next editor tries again.
    initializing = null
    throw error
  }
}

/** All editors of the page share one theme. */
export function showEditorTheme({ editor }: EditorModule, type: ThemeType): void {
  const theme = highlighter ? codeThemes[type].name : EDITOR_THEMES[type]
  highlighter?.setTheme(theme)
  editor.setTheme(theme)
}
