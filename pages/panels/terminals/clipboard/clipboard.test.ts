import { expect, it, vi } from "vitest"
import type { ClipboardImageClient } from "./clipboardImage.ts"
import { pasteFromClipboardItems } from "./pasteSystemClipboard.ts"
import { pasteText } from "./pasteText.ts"

// Control characters are dropped, but line feeds and tabs stay. Without its escape character,
// "[201~" can no longer end a bracketed paste early. Only several lines outside that mode lead to
// a question.
it.each([
  {
    when: "the shell knows what is pasted",
    mode: true,
    asked: 0,
    text: "a\u001B[201~\nrm -r b\u0003\tc",
    pasted: "a[201~\nrm -r b\tc"
  },
  {
    when: "each line would run",
    mode: false,
    asked: 1,
    text: "a\u009B201~\nb",
    pasted: "a201~\nb"
  },
  { when: "there is only one line", mode: false, asked: 0, text: "a\u0007b", pasted: "ab" }
])("pastes a text as text when $when", ({ mode, asked, text, pasted }) => {
  const paste = vi.fn()
  const ask = vi.fn()
  const terminal = { paste, modes: { bracketedPasteMode: mode } } as never
  pasteText(terminal, text, ask)
  expect(ask).toHaveBeenCalledTimes(asked)
  // Answers each question with yes. One paste in total shows that the text isn't pasted both
  // before and after the answer.
  for (const [, goOn] of ask.mock.calls) goOn()
  expect(paste.mock.calls).toEqual([[pasted]])
})

const anItem = (parts: Record<string, string>) => ({
  types: Object.keys(parts),
  getType: async (type: string) => new Blob([parts[type]!], { type })
})

it.each([
  {
    of: "a picture",
    item: { "image/png": "1" },
    writes: true,
    typed: ["'/tmp/it'\\''s.png'"],
    pasted: []
  },
  {
    of: "a picture with a text",
    item: { "text/plain": "a", "image/png": "1" },
    writes: true,
    typed: ["'/tmp/it'\\''s.png'"],
    pasted: []
  },
  {
    of: "a picture that is refused, with a text",
    item: { "text/plain": "a", "image/png": "1" },
    writes: false,
    typed: [],
    pasted: ["a"]
  },
  {
    of: "a picture of an unknown kind, with a text",
    item: { "text/plain": "a", "image/x": "1" },
    writes: true,
    typed: [],
    pasted: ["a"]
  }
])("pastes $of", async ({ item, writes, typed, pasted }) => {
  vi.spyOn(console, "warn").mockImplementation(() => {})
  const client: ClipboardImageClient = {
    platform: "linux",
    writeClipboardImage: async () => {
      // The failed write makes the paste fall back to the text beside the picture.
      if (!writes) throw new Error("full")
      // The quote in the name tests the quoting for Linux: it closes the word, adds an escaped
      // quote and opens it again.
      return "/tmp/it's.png"
    }
  }
  const wasTyped: string[] = []
  const wasPasted: string[] = []
  const terminal = { paste: (text: string) => wasPasted.push(text) }
  const isHandled = await pasteFromClipboardItems([anItem(item)], terminal, client, (text) =>
    wasTyped.push(text)
  )
  expect({ isHandled, wasTyped, wasPasted }).toEqual({
    isHandled: true,
    wasTyped: typed,
    wasPasted: pasted
  })
})
