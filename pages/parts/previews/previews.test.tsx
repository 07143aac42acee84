/*
 * Mounts whole previews in a browser and measures what they draw: widths, scroll offsets, natural
 * sizes of images, rows in the document. The tests make their own input, from a canvas, a WAV
 * header written by hand, a deck writer and generated text. Loading and drawing take time, so
 * their results are polled for, while the effects of wheel and pointer events are read right after
 * the dispatch.
 */
import { useState } from "react"
import { expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import { shape } from "../../../engines/presentation/fixtures/deckElements.ts"
import { writeDeck } from "../../../engines/presentation/fixtures/writeDeck.ts"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { bytesToBase64 } from "../../base/desktop-api/index.ts"
import { MarkdownFilePreview } from "./markdown/MarkdownFilePreview.tsx"
import { MediaFilePreview } from "./media/MediaFilePreview.tsx"
import { ImageFilePreview } from "./pictures/ImageFilePreview.tsx"
import { SlidesFilePreview } from "./slides/SlidesFilePreview.tsx"
import { svgIntrinsicWidthOf } from "./svg/svgIntrinsicWidthOf.ts"
import { DelimitedFilePreview } from "./table/DelimitedFilePreview.tsx"

/**
 * The fixed size makes the numbers below foreseeable: a padding of 16 pixels on each side leaves
 * 368 of the 400 for a picture.
 */
const inPane = (preview: React.ReactNode) => (
  <div style={{ width: 400, height: 300 }}>{preview}</div>
)

/**
 * Gives only what follows the comma of the data URL, as the previews take bare base64. The size of
 * the canvas is the picture's own size.
 */
function drawPicture(width: number, height: number): string {
  const canvas = Object.assign(document.createElement("canvas"), { width, height })
  canvas.getContext("2d")!.fillRect(0, 0, 1, 1)
  return canvas.toDataURL("image/png").split(",")[1]!
}

const picture = () => page.getByRole("img").element() as HTMLImageElement

it("zooms a picture around the pointer, drags it, and fits a new one", async () => {
  // Filled when `File` renders, so that the test can change the digest from outside.
  let change: ((digest: string) => void) | undefined
  const base64 = drawPicture(2000, 1000)
  function File() {
    const [digest, setDigest] = useState("1")
    change = setDigest
    return inPane(
      <ImageFilePreview {...{ path: "a.png", base64, digest, mimeType: "image/png" }} />
    )
  }
  await mount(<File />)
  // The 2000 by 1000 picture has 368 by 268 pixels to fit in. The width is the tighter side, so it
  // is drawn at 368 by 184.
  await expect.poll(() => picture().getBoundingClientRect().width).toBeCloseTo(368)
  const pane = picture().parentElement!
  const point = { clientX: pane.getBoundingClientRect().left + 300, clientY: 170 }
  // The share of the picture's width that lies left of the pointer. A zoom around the pointer must
  // leave it as it was, however far the pane has scrolled.
  const placeUnderPoint = () => {
    const { left, width } = picture().getBoundingClientRect()
    return (point.clientX - left) / width
  }
  // `dispatchEvent` gives false when a listener prevented the default, so true here means that the
  // zoom took the wheel from the browser.
  const wheel = (options: WheelEventInit) => {
    const event = new WheelEvent("wheel", { ...point, cancelable: true, bubbles: true, ...options })
    return !picture().dispatchEvent(event)
  }
  const before = placeUnderPoint()
  expect(wheel({ deltaY: -100 })).toBe(false)
  // Each turn of -100 is cut to -24, a factor of e^0.24 or about 1.27. Five of them make about
  // 3.32, which takes the width from 368 to about 1222.
  for (let turn = 0; turn < 5; turn++) expect(wheel({ deltaY: -100, ctrlKey: true })).toBe(true)
  const { width } = picture().getBoundingClientRect()
  expect(width).toBeGreaterThan(1000)
  expect(placeUnderPoint()).toBeCloseTo(before, 2)

  const { scrollLeft } = pane
  const press = (type: string, clientX: number) =>
    picture().dispatchEvent(
      new PointerEvent(type, { clientX, clientY: 100, pointerId: 1, bubbles: true })
    )
  // The real method throws for a pointer that is not active, and an event made by a script does
  // not make one active.
  pane.setPointerCapture = () => {}
  press("pointerdown", 100)
  // The pointer goes 20 pixels to the left and the picture follows it, so the pane scrolls 20 to
  // the right.
  press("pointermove", 80)
  expect(pane.scrollLeft).toBeCloseTo(scrollLeft + 20)

  // The bytes are the same under another digest. The key changes with it, so the view starts over
  // and drops its zoom.
  change?.("2")
  await expect.poll(() => picture().getBoundingClientRect().width).toBeCloseTo(368)
})

it("says that a picture is damaged, and offers another program", async () => {
  const openOutside = vi.fn<() => void>()
  // The base64 is valid but its bytes are no picture, so it is the image element that fails.
  const file = { path: "a/b.png", base64: btoa("no picture"), digest: "1", mimeType: "image/png" }
  await mount(<ImageFilePreview {...file} openOutside={openOutside} />)
  await expect
    .element(page.getByRole("alert"))
    .toHaveTextContent("b.png can’t be shown. It may be damaged.")
  await page.getByRole("button", { name: "Open in its default application" }).click()
  expect(openOutside).toHaveBeenCalledOnce()
})

/** Half a second of silence. */
function aSound(): string {
  // One byte each at 8000 a second, so 4000 of them last half a second.
  const samples = 4000
  const header = new DataView(new ArrayBuffer(44))
  const write = (at: number, text: string) =>
    Array.from(text, (letter, index) => header.setUint8(at + index, letter.charCodeAt(0)))
  write(0, "RIFF")
  // The size that follows this field: the header without its first eight bytes, and the samples,
  // 4036 in all. Numbers in this format are little-endian, hence each `true`.
  header.setUint32(4, 36 + samples, true)
  write(8, "WAVEfmt ")
  header.setUint32(16, 16, true)
  header.setUint16(20, 1, true)
  header.setUint16(22, 1, true)
  header.setUint32(24, 8000, true)
  header.setUint32(28, 8000, true)
  header.setUint16(32, 1, true)
  header.setUint16(34, 8, true)
  write(36, "data")
  header.setUint32(40, samples, true)
  // Samples of eight bits are unsigned, so silence is the middle value 0x80 and not zero.
  return btoa(String.fromCharCode(...new Uint8Array(header.buffer)) + "\x80".repeat(samples))
}

it("plays a sound from memory, and lets go of it", async () => {
  const onOpened = vi.fn<() => void>()
  const file = { path: "a.wav", base64: aSound(), digest: "1", mimeType: "audio/wav" }
  const leave = await mount(<MediaFilePreview kind="audio" {...file} onOpened={onOpened} />)
  // Read while the element is there, as it is needed after leaving.
  const { src } = document.querySelector("audio")!
  await expect.poll(() => onOpened.mock.calls.length).toBe(1)
  leave()
  // The address works as long as the blob is held, so the rejection shows that it was let go.
  await expect(fetch(src)).rejects.toThrow()
})

it("draws the slides of one deck after another", async () => {
  // Two slides, then one. A deck that was drawn whole leaves its worker waiting for the next, so
  // the second round also tries a worker that has been used before.
  for (const last of [2, 1]) {
    const base64 = bytesToBase64(
      writeDeck({ slides: Array.from({ length: last }, () => [shape({})]) })
    )
    const file = { path: "a.pptx", base64, digest: `${last}`, mimeType: "" }
    const leave = await mount(inPane(<SlidesFilePreview {...file} />))
    const slide = page.getByRole("img", { name: `Slide ${last}` })
    await expect.element(slide).toBeInTheDocument()
    // Slides load lazily, so the last one has to be in view before it gets a natural width.
    slide.element().scrollIntoView()
    await expect.poll(() => (slide.element() as HTMLImageElement).naturalWidth).toBeGreaterThan(0)
    leave()
  }
})

it("draws a long document step by step, and finds the last place again", async () => {
  const text = Array.from(
    { length: 20 },
    (_, chapter) => `# Chapter ${chapter}\n\n${"Many words. ".repeat(300)}\n\n`
  ).join("")
  const onScrollChange = vi.fn<(position: object) => void>()
  const place = { initialScroll: { top: 9000, left: 0 }, onScrollChange }
  await mount(
    inPane(
      <MarkdownFilePreview
        path="a.md"
        text={`<p align="center"><b>Logo</b></p>\n\n[End](#chapter-19)\n\n${text}`}
        {...place}
      />
    )
  )
  await expect.element(page.getByRole("heading", { name: "Chapter 19" })).toBeInTheDocument()
  const box = document.querySelector<HTMLElement>(".markdown")!.parentElement!.parentElement!
  // The offset can be reached only once enough of the document is drawn to be that tall.
  await expect.poll(() => box.scrollTop).toBe(9000)
  // While the document is still short, the browser holds the offset below 9000. Such a place must
  // not be reported as the reader's own. No call at all passes as well.
  expect(
    onScrollChange.mock.calls.every(([position]) => "top" in position && position.top === 9000)
  ).toBe(true)
  await expect.element(page.getByText("Logo", { exact: true })).toBeInTheDocument()
  await page.getByRole("link", { name: "End" }).click()
  await expect.element(page.getByRole("heading", { name: "Chapter 19" })).toBeInViewport()
})

it("draws the rows of a table that are in view, and sorts them all", async () => {
  // With the header these are 200,003 rows. The limit of 200,000 counts the header, so 199,999
  // stay, from row 0 to row 199998.
  const rows = Array.from({ length: 200_002 }, (_, row) => `row ${row},${row}`)
  await mount(inPane(<DelimitedFilePreview path="a.csv" text={`Name,Count\n${rows.join("\n")}`} />))
  const table = page.getByRole("table", { name: "a.csv" })
  await expect
    .element(page.getByText("Only the first 200,000 of 200,003 rows are shown."))
    .toBeVisible()
  expect(table.getByRole("row").elements().length).toBeLessThan(100)
  // The first click sorts upwards and the second downwards, which puts the greatest count that was
  // kept, 199998, on top.
  await table.getByRole("button", { name: "Count" }).click()
  await table.getByRole("button", { name: "Count" }).click()
  await expect.element(table.getByRole("cell", { name: "row 199998" })).toBeVisible()
  // Far beyond the 5.6 million pixels that 200,000 rows of 28 take. The browser stops at the end,
  // where row 0 now lies.
  table.element().parentElement!.scrollTo(0, 1e9)
  await expect.element(table.getByRole("cell", { name: "row 0" })).toBeVisible()
})

// A percentage or no size at all leaves the width to the third number of the view box, split at
// spaces or commas. One absolute side is enough for null, and so is a view box that is missing or
// has no width.
it.each([
  ['width="100%" viewBox="0 0 640 480"', 640],
  ['viewBox=" 0,0,640,480 "', 640],
  ['width="300" viewBox="0 0 640 480"', null],
  ['height="2em" viewBox="0 0 640 480"', null],
  ['viewBox="0 0 0 480"', null],
  ["", null]
])("gives a drawing with %s the width %s", (attributes, width) => {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" ${attributes}/>`
  expect(svgIntrinsicWidthOf(svg)).toBe(width)
})
