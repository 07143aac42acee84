/*
 * Defines a dark and a light theme from the design tokens, with rules for the editor's own
 * tokenizers and colours for what surrounds the text. `showEditorTheme` chooses them by name as
 * long as no highlighter is set.
 */
import type { ColorTokens } from "../../design-system/index.ts"
import type { EditorModule } from "../editor-module/loadEditorModule.ts"
import {
  buildEditorChromeColors,
  colorTokens,
  EDITOR_THEMES,
  THEME_COLORS
} from "./editorColours.ts"

/** For when the highlighter does not come: the component then colours code by its own, simpler rules. */
export function defineFallbackThemes({ editor }: EditorModule): void {
  for (const type of ["dark", "light"] as const) {
    editor.defineTheme(EDITOR_THEMES[type], {
      base: type === "dark" ? "vs-dark" : "vs",
      inherit: true,
      rules: buildSyntaxRules(colorTokens[type]),
      colors: {
        "editor.background": THEME_COLORS.background[type],
        "editorStickyScroll.shadow": THEME_COLORS.stickyScrollShadow[type],
        ...buildEditorChromeColors(colorTokens[type])
      }
    })
  }
}

function buildSyntaxRules(tokens: ColorTokens) {
  // The empty name is the default for tokens that no other rule matches. A dotted name such as
  // `attribute.name` covers just that kind of token.
  const colours = {
    "": tokens.baseText,
    comment: tokens.codeComment,
    keyword: tokens.codeKeyword,
    tag: tokens.codeKeyword,
    string: tokens.codeString,
    number: tokens.codeNumber,
    constant: tokens.codeNumber,
    "attribute.name": tokens.codeNumber,
    "attribute.value": tokens.codeString,
    type: tokens.codeFunction,
    delimiter: tokens.baseText,
    operator: tokens.baseText,
    variable: tokens.baseText
  }
  // Rules take a colour without its "#", so "#aabbcc" becomes "aabbcc". The theme's `colors` keep
  // theirs.
  return Object.entries(colours).map(([token, colour]) => ({ token, foreground: colour.slice(1) }))
}
