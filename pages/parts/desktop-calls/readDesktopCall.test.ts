import { expect, it } from "vitest"
import { readDesktopCall } from "./readDesktopCall.ts"

const onSite = { site: "http://localhost:4000" }

it.each([
  { tool: "browser.read", about: 'Read "Your bank"', kind: "read" },
  {
    tool: "browser.fill",
    input: { text: "Nora" },
    about: "Post\u202ecode",
    kind: "fill",
    words: { text: "Nora", name: "Post‹U+202E›code" }
  },
  {
    tool: "browser.fill",
    input: { text: "a\nb" },
    kind: "fill_long",
    exact: "a\nb"
  },
  { tool: "browser.click", kind: "click" },
  { tool: "browser.press", input: { key: "Ctrl+Shift+V" }, kind: "paste" },
  { tool: "browser.press", input: { key: "v" }, kind: "press", words: { text: "v" } },
  {
    tool: "desktop-panels.open_tab",
    input: { kind: "browser", input: { url: "https://shop.test/a?b" } },
    kind: "open",
    site: "shop.test",
    exact: "https://shop.test/a?b"
  },
  {
    tool: "desktop-panels.open_tab",
    input: { kind: "terminal", input: { prefill: "rm -rf ." } },
    kind: "open_terminal",
    exact: "rm -rf ."
  }
])("asks for $tool with $input: $kind", ({ tool, input = {}, about = tool, ...asked }) => {
  const detail = { input, ...onSite }
  const effect = { toolName: tool, display: { summary: about }, detail }
  expect(readDesktopCall(effect)).toMatchObject({ site: "localhost:4000", exact: null, ...asked })
})

it("leaves the tools of others alone", () => {
  const display = { summary: "Read" }
  expect(readDesktopCall({ toolName: "mail.read", display })).toBeNull()
  const detail = { input: {} }
  expect(readDesktopCall({ toolName: "mail.read", display, detail })).toBeNull()
})
