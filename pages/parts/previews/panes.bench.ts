/*
 * Measures the PDF preview in a real browser page, on a book built here by hand. One entry times
 * the opening beside a bare viewer, the other counts canvases after a way through the pages.
 */
import type { Page } from "playwright"
import { openBenchPage } from "#scripts/benchPage.ts"
import type { Bench } from "#scripts/measure.ts"

const PAGES = 350

/**
 * Holds the promise, not the page, so calls that overlap still open just one.
 */
let opened: Promise<Page> | undefined
const inPage = async (call: string): Promise<number> => {
  const page = await (opened ??= openBenchPage("parts/previews/bench/index.html"))
  return page.evaluate<number>(call)
}

/**
 * Quoted as a string literal, because it is pasted into the calls that the page evaluates.
 */
const file = JSON.stringify(Buffer.from(aBook()).toString("base64"))

export default [
  {
    name: `the first page of a PDF with ${PAGES} pages`,
    measure: () => inPage(`openPreview(${file})`),
    limit: { times: 1.2, of: () => inPage(`openBareViewer(${file})`) }
  },
  {
    name: "page canvases at a time, on a way through them all",
    async measure() {
      await inPage(`openPreview(${file})`)
      return inPage("countCanvases()")
    },
    unit: "canvases",
    limit: 12,
    runs: 1
  }
] satisfies Bench[]

/** Pages full of lines, with a dark field in the middle of each. */
function aBook(): string {
  const line = "(Every morning the keeper walks down to the boats and counts them twice.) Tj T*"
  const lines = Array.from({ length: 50 }, () => line).join("\n")
  const content = `BT /F1 11 Tf 14 TL 50 750 Td\n${lines}\nET\n200 300 200 200 re f`
  // Objects 1 to 4 are the catalog, page tree, font and shared content. Pages are therefore 5 to
  // 354.
  const pages = Array.from({ length: PAGES }, (_, index) => 5 + index)
  const objects = [
    "<</Type/Catalog/Pages 2 0 R>>",
    `<</Type/Pages/Count ${PAGES}/Kids[${pages.map((page) => `${page} 0 R`).join(" ")}]>>`,
    "<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>",
    `<</Length ${content.length}>>stream\n${content}\nendstream`,
    ...pages.map(
      () =>
        "<</Type/Page/Parent 2 0 R/MediaBox[0 0 600 800]/Contents 4 0 R/Resources<</Font<</F1 3 0 R>>>>>>"
    )
  ]
  let text = "%PDF-1.4\n"
  // Offsets count characters, which equal bytes only while the text stays ASCII.
  const places = objects.map((object, index) => {
    const place = text.length
    text += `${index + 1} 0 obj${object}endobj\n`
    return `${String(place).padStart(10, "0")} 00000 n \n`
  })
  // One more than the objects, for the free entry 0.
  const count = objects.length + 1
  const table = `xref\n0 ${count}\n0000000000 65535 f \n${places.join("")}`
  return `${text}${table}trailer<</Root 1 0 R/Size ${count}>>\nstartxref\n${text.length}\n%%EOF`
}
