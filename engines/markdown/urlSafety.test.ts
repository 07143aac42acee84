/*
 * Checks which addresses sanitizeMarkdownUrl returns unchanged and which become null, with and
 * without a callback that allows more.
 */
import { expect, it } from "vitest"
import { sanitizeMarkdownUrl } from "./index.ts"

/**
 * Agrees to everything, so a null under it shows that the refusal comes before the callback.
 */
const always = () => true

it.each([
  "https://a.b/c",
  "HTTP://a.b",
  "mailto:a@b.c",
  "xmpp:a@b.c",
  "ircs://a.b",
  " /path ",
  "path/to:x",
  "?a=b:c",
  "#a:b",
  "//a.b/c"
])("accepts %j as it is", (url) => {
  expect(sanitizeMarkdownUrl(url)).toBe(url)
})

// In a:b/c the colon comes before the slash, so "a" counts as an unlisted scheme; path/to:x above
// has its slash first and is relative.
it.each([undefined, null, "", " \n ", "ftp://a.b", "file:///etc/passwd", "a:b/c"])(
  "refuses %j",
  (url) => {
    expect(sanitizeMarkdownUrl(url)).toBeNull()
  }
)

it.each([
  "javascript:alert(1)",
  "JaVaScRiPt:alert(1)",
  " \u0001javascript:alert(1)",
  "java\nscript:alert(1)",
  "java\tscript\r:alert(1)",
  "\u00a0javascript:alert(1)",
  "vbscript:x",
  "data:text/html,<script>alert(1)</script>",
  "data:image/svg+xml,<svg onload=alert(1)>",
  "data:,x"
])("refuses %j whatever the caller allows", (url) => {
  expect(sanitizeMarkdownUrl(url, always)).toBeNull()
})

it("asks the caller about the trimmed URL of any other scheme", () => {
  const asked: string[] = []
  const allowUrl = (url: string) => {
    asked.push(url)
    return url.startsWith("vscode:") || url.startsWith("data:image/png")
  }
  const urls = [" vscode://file/a ", "data:image/png;base64,AA", "ssh://a.b"]
  // The callback sees the trimmed address, yet the result keeps its blanks.
  expect(urls.map((url) => sanitizeMarkdownUrl(url, allowUrl))).toEqual([
    " vscode://file/a ",
    "data:image/png;base64,AA",
    null
  ])
  expect(asked).toEqual(["vscode://file/a", "data:image/png;base64,AA", "ssh://a.b"])
})
