/*
 * Makes the clipboard refuse a text and checks the fallback through execCommand, both when that
 * works and when it throws.
 */
import { expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { copyTextToClipboard } from "./copyTextToClipboard.ts"

it.each([true, false])(
  "copies by command where the page may not write, and gives back the focus: %s",
  async (isCopied) => {
    await mount(<input aria-label="Name" />)
    const input = page.getByLabelText("Name").element() as HTMLInputElement
    input.focus()
    vi.spyOn(navigator.clipboard, "writeText").mockRejectedValue(new Error("refused"))
    const copied: string[] = []
    vi.spyOn(document, "execCommand").mockImplementation(() => {
      // Reads the selection at the moment of the command, as the text area is gone afterwards.
      copied.push(getSelection()?.toString() ?? "")
      if (!isCopied) throw new Error("refused")
      return true
    })
    expect(await copyTextToClipboard("Two\nlines")).toBe(isCopied)
    // The line break must survive, and the focus must be back on the input.
    expect([copied, document.activeElement]).toEqual([["Two\nlines"], input])
    expect(document.querySelector("textarea")).toBeNull()
    vi.restoreAllMocks()
  }
)
