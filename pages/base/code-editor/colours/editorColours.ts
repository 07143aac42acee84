import { colorTokensDark, colorTokensLight, type ColorTokens } from "../../design-system/index.ts"

export type ThemeType = "dark" | "light"

export const EDITOR_THEMES = { dark: "oska-fallback-dark", light: "oska-fallback-light" } as const

export const THEME_COLORS = {
  background: { dark: colorTokensDark.basePage, light: colorTokensLight.basePage },
  stickyScrollShadow: { dark: "#00000080", light: "#3a302029" },
  lineNumber: { dark: colorTokensDark.baseTextSubtle, light: colorTokensLight.baseTextSubtle },
  activeLineNumber: { dark: colorTokensDark.baseText, light: colorTokensLight.baseText }
} as const

/** The component colours brackets by their depth, in turn. */
export const BRACKET_HIGHLIGHT_SLOTS = [1, 2, 3, 4, 5, 6] as const

export const colorTokens = { dark: colorTokensDark, light: colorTokensLight } as const

/** The colours around the text, which no syntax theme has. Brackets are muted, however deep. */
export function buildEditorChromeColors(tokens: ColorTokens): Record<string, string> {
  const type = tokens === colorTokensDark ? "dark" : "light"
  return {
    "editorLineNumber.foreground": THEME_COLORS.lineNumber[type],
    "editorLineNumber.activeForeground": THEME_COLORS.activeLineNumber[type],
    ...Object.fromEntries(
      BRACKET_HIGHLIGHT_SLOTS.map((slot) => [
        `editorBracketHighlight.foreground${slot}`,
        tokens.baseTextMuted
      ])
    ),
    "editorBracketHighlight.unexpectedBracket.foreground": tokens.baseTextMuted,
    // Beside the scroll bar, drawn on a canvas: the style sheet can't reach them.
    "diffEditorOverview.insertedForeground": `${tokens.diffAdded}59`,
    "diffEditorOverview.removedForeground": `${tokens.diffRemoved}59`
  }
}
