/*
 * Runs addresses through parseExternalAppUrl and checks only whether a link comes back.
 */
import { expect, it } from "vitest"
import { parseExternalAppUrl } from "./parseExternalAppUrl.ts"

// "mail\nto:a" has to fail before parsing, as the parser drops the line break and would read
// "mailto:a". "FILE:" is caught because parsing puts the scheme in lower case.
it.each([
  { input: "mailto:a@b.test?subject=x", isLink: true },
  { input: "vscode://file/a.ts", isLink: true },
  { input: "https://a.test/", isLink: false },
  { input: "c:/windows/system32/calc.exe", isLink: false },
  { input: "local+files:/a", isLink: false },
  { input: "FILE:///bin/sh", isLink: false },
  { input: "javascript:alert(1)", isLink: false },
  { input: "mailto:a b", isLink: false },
  { input: "mail\nto:a", isLink: false },
  { input: String.raw`tel:\\server`, isLink: false },
  { input: "--help", isLink: false }
])("$input", ({ input, isLink }) => {
  expect(parseExternalAppUrl(input) !== null).toBe(isLink)
})
