/*
 * Checks the parts of a report against small pages: what it tells of an element or an error, what
 * a picture hides, how a clone gets back its scroll positions and margins, which format is sent,
 * and where the keys lead. The page tests put their markup into the one document.body, which is
 * emptied after each test. Sizes and computed styles are measured, so a real layout is needed:
 * where all rectangles are 0, stepping would find nothing to go to.
 */
import { afterEach, expect, it } from "vitest"
import { captureException, installTelemetrySink } from "../../base/telemetry/index.ts"
import { buildReportSelection } from "./content/buildReportSelection.ts"
import { toClientErrorEvent } from "./content/reportSessionEvents.ts"
import { stepThroughElements } from "./picker/stepThroughElements.ts"
import { createMarginMarks, restoreMargins } from "./screenshot/autoMargins.ts"
import { encodeScreenshot } from "./screenshot/encodeScreenshot.ts"
import { maskTypedText } from "./screenshot/maskTypedText.ts"
import { markScrolledElements, restoreScrollPositions } from "./screenshot/scrollMarks.ts"

afterEach(() => document.body.replaceChildren())

function show(html: string): HTMLElement {
  document.body.innerHTML = html
  return document.body
}

const describeElement = (html: string) => {
  // The tag is left out, so the cases needn't name it. toEqual fails on any further key that has a
  // value, so a case without accessibleName also proves that none was told.
  const { tag: _, ...element } = buildReportSelection(
    show(html).querySelector("[data-picked]")!
  ).element
  return element
}

it.each([
  {
    html: '<main><p></p><a data-picked href="/">Plans <b>of  May</b></a></main>',
    is: {
      role: "link",
      accessibleName: "Plans of May",
      textExcerpt: "Plans of May",
      selector: "html > body > main > a"
    }
  },
  {
    html: '<div data-testid="row"><i></i><i data-picked data-testid="">x</i></div>',
    is: { textExcerpt: "x", selector: '[data-testid="row"] > i:nth-of-type(2)' }
  },
  {
    html: '<img data-picked id="logo" alt="" title="Never">',
    is: { role: "img", textExcerpt: "", selector: "#logo" }
  },
  {
    html: '<label for="a">Name</label><input data-picked id="a" value="secret">',
    is: { role: "textbox", accessibleName: "Name", textExcerpt: "", selector: "#a" }
  },
  {
    html: '<div data-picked id="a" role="button">Send <div contenteditable="true">secret</div></div>',
    is: { role: "button", accessibleName: "Send", textExcerpt: "Send", selector: "#a" }
  }
])("tells of $html what others may know", ({ html, is }) => {
  expect(describeElement(html)).toEqual(is)
})

it("shows that something was typed, and not what", () => {
  const body = show(`
    <input value="secret"><input type="checkbox" value="yes"><input value="">
    <textarea>secret</textarea><div contenteditable="true"><p>secret</p></div>
    <div contenteditable="true"><p><br></p><style>p::before { content: "Ask" }</style></div>
    <div contenteditable="false">to read</div><div class="xterm"><img alt=""></div>`)
  maskTypedText(body)
  expect(body.innerHTML).not.toContain("secret")
  // This area holds only a placeholder, so it counts as empty and keeps its style; the mask would
  // have replaced its children.
  expect(body.querySelector("style")).not.toBeNull()
  expect([...body.querySelectorAll("input")].map((input) => input.getAttribute("value"))).toEqual([
    "••••••",
    "yes",
    ""
  ])
  expect(body.textContent).toContain("to read")
  // The terminal has no text, only an img. That counts as content, and the mask takes its place.
  expect(body.querySelector("img")).toBeNull()
})

it("tells errors, rejections and other things that were thrown apart", () => {
  const told: unknown[] = []
  const stop = installTelemetrySink({
    report: (report) => told.push(toClientErrorEvent(new Date(0), report)),
    track() {}
  })
  captureException(new RangeError("too: far"))
  captureException(new Error(), { tags: { mechanism: "unhandledrejection" } })
  captureException("gone: away")
  stop()
  const at = "1970-01-01T00:00:00.000Z"
  // The time is that of new Date(0). What isn't an Error gets no name, and "Thrown: " before its
  // text. Only the last three are compared, so earlier reports would do no harm.
  expect(told.slice(-3)).toEqual([
    { kind: "client_error", at, name: "RangeError", message: "too: far" },
    { kind: "unhandled_rejection", at, name: "Error", message: "" },
    { kind: "client_error", at, message: "Thrown: gone: away" }
  ])
})

it("moves what was scrolled, and leaves no mark on the page", () => {
  const box = '<div style="height:50px;overflow:auto"><p style="height:500px">long</p></div>'
  const body = show(box)
  body.firstElementChild!.scrollTop = 10
  const unmark = markScrolledElements(body)
  // Copied between marking and unmarking, so the clone carries the mark along while the page gets
  // its old markup back.
  const clone = body.cloneNode(true) as HTMLElement
  unmark()
  expect(body.innerHTML).toBe(box)
  restoreScrollPositions(clone)
  // Scrolled down by 10, the content stands 10px higher. The left offset of 0 becomes -0, which a
  // template string writes as 0.
  expect(clone.querySelector("p")!.style.transform).toBe("translate(0px, -10px)")
})

it("keeps in the middle what stands there, whatever its margins are said to be", () => {
  const box = '<div style="width: 10px; margin: 0px auto 0px 5px;"></div>'
  const body = show(box)
  const margins = createMarginMarks()
  margins.mark(body.firstElementChild!)
  const clone = body.cloneNode(true) as HTMLElement
  margins.unmark()
  expect(body.innerHTML).toBe(box)
  const copy = clone.firstElementChild as HTMLElement
  // Plays the browser's 0 for an auto margin. Only margin-right was auto and marked, so it alone
  // is set back and the 5px on the left stay.
  copy.style.marginRight = "0px"
  restoreMargins(clone)
  expect(copy.outerHTML).toBe(box)
})

it.each([
  { jpeg: 8, png: 4, is: "image/png" },
  { jpeg: 4, png: 8, is: "image/jpeg" },
  { jpeg: 6_000_000, png: 8_000_000, is: "too_large" }
])("sends the smaller of both pictures: $is", ({ jpeg, png, is }) => {
  // Echoes the asked type, because encodeScreenshot drops a picture whose head names another. In
  // the last case even the smaller one counts as 6,000,000 * 3 / 4 = 4,500,000 bytes, which is
  // over the limit.
  const toDataURL = (type?: string) =>
    `data:${type};base64,${"A".repeat(type === "image/png" ? png : jpeg)}`
  const result = encodeScreenshot({ toDataURL, width: 1, height: 1 })
  expect(result.status === "captured" ? result.screenshot.mimeType : result.reason).toBe(is)
})

it("leads through the page by keyboard", () => {
  const body = show('<ul><li>inner</li></ul><p></p><p id="last">last</p>')
  const [list, item, last] = [...body.querySelectorAll("ul, li, #last")] as Element[]
  expect(stepThroughElements(body, "smaller")).toBe(list)
  // The li has no sibling, so the way climbs to the ul and goes on from there, past the empty p,
  // which has no height.
  expect(stepThroughElements(item!, "next")).toBe(last)
  expect(stepThroughElements(last!, "previous")).toBe(list)
  expect(stepThroughElements(last!, "next")).toBe(last)
  expect(stepThroughElements(body, "larger")).toBe(body)
})
