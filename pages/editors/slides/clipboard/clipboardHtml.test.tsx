/*
 * Sends a copy through the clipboard markup and back, picture bytes included, and checks that the
 * slide reader does not take it for its own. Broken markup is told apart from foreign markup.
 */
import { expect, it } from "vitest"
import type { ElementClipboard } from "#shared/records/presentations/clipboards.ts"
import { readClipboardHtml, readSlideClipboardHtml, writeClipboardHtml } from "./clipboardHtml.ts"

const copy: ElementClipboard = {
  elements: [{ bounds: { x: 1, y: 2, width: 3, height: 4 }, xml: `<p:sp a="&quot;">‚é'</p:sp>` }],
  relationships: [
    {
      kind: "image",
      id: "rId1",
      contentType: "image/png",
      extension: "png",
      bytes: new Uint8Array([0, 255, 62, 63])
    }
  ],
  tableStyles: []
}

it("comes back as it was copied, and not as a slide", () => {
  const html = `<meta charset="utf-8">${writeClipboardHtml(copy, "1 < 2")}`
  expect(readClipboardHtml(html)).toEqual(copy)
  expect(readSlideClipboardHtml(html)).toBeNull()
})

// The first row has the name as text, on no element, so it gives null; the others carry the
// attribute, so whatever fails to parse gives "damaged".
it.each([
  ["another program's text", "<p>data-oska-elements</p>", null],
  ["no record", `<div data-oska-elements="{">a</div>`, "damaged"],
  ["another record", `<div data-oska-elements='{"elements":[]}'>a</div>`, "damaged"],
  ["broken bytes", writeClipboardHtml(copy, "").replace("AP8+Pw==", "?"), "damaged"]
])("takes nothing from %s", (_, html, outcome) => {
  expect(readClipboardHtml(html)).toBe(outcome)
})
