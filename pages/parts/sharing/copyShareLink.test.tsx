/*
 * Checks that copying starts at once with a link that isn't there yet, and that every kind of
 * failure ends in false instead of an error.
 */
import { afterEach, expect, it, vi } from "vitest"
import { copyShareLink } from "./copyShareLink.ts"

afterEach(() => vi.restoreAllMocks())

it("begins to write while the link is still being made", async () => {
  const written: string[] = []
  const write = vi.spyOn(navigator.clipboard, "write").mockImplementation(async ([item]) => {
    written.push(await (await item!.getType("text/plain")).text())
  })
  const { promise, resolve } = Promise.withResolvers<string>()
  const copied = copyShareLink(promise)
  // Checked before the link resolves: waiting for it first would put the write outside the click.
  expect(write).toHaveBeenCalledOnce()
  resolve(" https://oska.test/chat/1\n")
  expect(await copied).toBe(true)
  expect(written).toEqual(["https://oska.test/chat/1"])
})

// A rejection that nobody has seen would fail the run.
it.each([
  { when: "there is no link", link: () => Promise.reject(new Error("Refused")), refuses: false },
  { when: "the clipboard refuses", link: () => Promise.resolve("a"), refuses: true },
  { when: "neither works", link: () => Promise.reject(new Error("Refused")), refuses: true }
])("says so when $when", async ({ link, refuses }) => {
  vi.spyOn(navigator.clipboard, "write").mockImplementation(async ([item]) => {
    // Refuses without reading the text, so in the last case the clipboard never sees that the link
    // failed.
    if (refuses) throw new DOMException("No", "NotAllowedError")
    await item!.getType("text/plain")
  })
  // Closes the older ways of copying too, so that no fallback can succeed.
  vi.spyOn(navigator.clipboard, "writeText").mockRejectedValue(new Error("Refused"))
  vi.spyOn(document, "execCommand").mockReturnValue(false)
  expect(await copyShareLink(link())).toBe(false)
})
