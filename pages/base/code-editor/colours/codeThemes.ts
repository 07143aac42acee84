/*
 * Builds the light and the dark code theme from the design tokens once, when the module loads, for
 * `registerSyntaxTheme` to define and `showEditorTheme` to choose by name.
 */
import { createCodeTheme } from "#shared/helpers/code-colours/createCodeTheme.ts"
import { colorTokens, THEME_COLORS, type ThemeType } from "./editorColours.ts"

/** Code has the same colours here as in answers. */
export const codeThemes = { light: createLook("light"), dark: createLook("dark") }

/**
 * The names differ from those in `EDITOR_THEMES`, so the fallback themes can stay defined beside
 * these.
 */
function createLook(type: ThemeType) {
  const tokens = colorTokens[type]
  return createCodeTheme({
    name: `oska-${type}`,
    type,
    background: THEME_COLORS.background[type],
    colours: {
      plain: tokens.baseText,
      keyword: tokens.codeKeyword,
      string: tokens.codeString,
      number: tokens.codeNumber,
      function: tokens.codeFunction,
      comment: tokens.codeComment
    }
  })
}
