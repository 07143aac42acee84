import type { editor as Editor } from "monaco-editor/editor/editor.api.js"
import type { ThemeRegistration, ThemeRegistrationResolved } from "shiki/core"
import type { EditorModule } from "../editor-module/loadEditorModule.ts"
import { buildEditorChromeColors, colorTokens, THEME_COLORS } from "./editorColours.ts"

type SyntaxTheme = ThemeRegistration & { readonly name: string }

export interface SyntaxThemeOverride {
  readonly light: SyntaxTheme
  readonly dark: SyntaxTheme
}

/** Defines both themes in the editor, under their names. */
export async function registerSyntaxTheme(
  { editor }: EditorModule,
  { light, dark }: SyntaxThemeOverride
): Promise<void> {
  const [highlighter, convertTheme] = await Promise.all([
    import("./highlighter.ts").then(({ getHighlighter }) => getHighlighter()),
    loadConverter()
  ])
  await highlighter.loadTheme(light, dark)
  for (const { name } of [light, dark]) {
    const theme = highlighter.getTheme(name)
    const type = theme.type === "dark" ? "dark" : "light"
    const converted = convertTheme(theme)
    editor.defineTheme(name, {
      ...converted,
      colors: {
        ...converted.colors,
        "editorStickyScroll.shadow": THEME_COLORS.stickyScrollShadow[type],
        ...buildEditorChromeColors(colorTokens[type])
      },
      // The highlighter's tokens name their colours by the place in this list. Place 0 stands for none.
      encodedTokensColors: highlighter.setTheme(name).colorMap.slice(1)
    })
  }
}

type ConvertTheme = (theme: ThemeRegistrationResolved) => Editor.IStandaloneThemeData

/** The package names its types after packages that we don't have. */
async function loadConverter(): Promise<ConvertTheme> {
  const { textmateThemeToMonacoTheme } = await import("@shikijs/monaco")
  return textmateThemeToMonacoTheme as unknown as ConvertTheme
}
