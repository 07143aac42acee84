/** The colours that a canvas or a library needs as values. `tokens.css` has them all. */
export interface ColorTokens {
  /**
   * Stands for `--bg-default`; the test beside this file pairs each field with its CSS name.
   */
  readonly basePage: string
  readonly baseText: string
  readonly baseTextMuted: string
  readonly baseTextSubtle: string
  readonly codeKeyword: string
  readonly codeString: string
  readonly codeNumber: string
  readonly codeFunction: string
  readonly codeComment: string
  /**
   * A text colour, `--text-diff-added`, not a background.
   */
  readonly diffAdded: string
  readonly diffRemoved: string
}

/**
 * Must equal the values that follow `[data-theme="light"]` in `tokens.css`; change both together.
 * The test reads only the `#` notation.
 */
export const colorTokensLight: ColorTokens = {
  basePage: "#fefdfb",
  baseText: "#221f1b",
  baseTextMuted: "#514e48",
  baseTextSubtle: "#65615c",
  codeKeyword: "#893261",
  codeString: "#365e2d",
  codeNumber: "#8b420e",
  codeFunction: "#0e5881",
  codeComment: "#69665e",
  diffAdded: "#1a5d2f",
  diffRemoved: "#9f2e29"
}

/**
 * The same for `[data-theme="dark"]`. The shared type makes sure that both themes have the same
 * tokens.
 */
export const colorTokensDark: ColorTokens = {
  basePage: "#1c1b19",
  baseText: "#e8e6e0",
  baseTextMuted: "#b9b5af",
  baseTextSubtle: "#9e9b94",
  codeKeyword: "#ea9ec2",
  codeString: "#a6d19c",
  codeNumber: "#eeb380",
  codeFunction: "#8ec6e7",
  codeComment: "#9b9891",
  diffAdded: "#8ad79f",
  diffRemoved: "#f99f94"
}
