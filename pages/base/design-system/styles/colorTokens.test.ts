/*
 * Compares the colours kept in TypeScript with those in `tokens.css`, so that neither can change
 * alone.
 */
import { readFileSync } from "node:fs"
import { expect, it } from "vitest"
import { colorTokensDark, colorTokensLight, type ColorTokens } from "./colorTokens.ts"

/**
 * The `Record` type demands a CSS name for every token: adding a token without one fails the type
 * check.
 */
const names: Readonly<Record<keyof ColorTokens, string>> = {
  basePage: "--bg-default",
  baseText: "--text-default",
  baseTextMuted: "--text-muted",
  baseTextSubtle: "--text-subtle",
  codeKeyword: "--code-keyword",
  codeString: "--code-string",
  codeNumber: "--code-number",
  codeFunction: "--code-function",
  codeComment: "--code-comment",
  diffAdded: "--text-diff-added",
  diffRemoved: "--text-diff-removed"
}

it.each([
  ["light", colorTokensLight],
  ["dark", colorTokensDark]
])("has the values of the %s theme", (theme, tokens) => {
  const styles = readFileSync(new URL("tokens.css", import.meta.url), "utf8")
  // Searching starts at the theme's selector, so the first match after it counts.
  const values = styles.slice(styles.indexOf(`[data-theme="${theme}"]`))
  const wanted = Object.entries(names).map(([token, name]) => [
    token,
    new RegExp(`${name}: (#\\w+)`).exec(values)?.[1]
  ])
  // A name that is not found gives `undefined`, which does not equal the token's string, so the
  // test fails.
  expect(tokens).toEqual(Object.fromEntries(wanted))
})
