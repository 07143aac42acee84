/*
 * Checks in a browser what documents become when they are exported. Many tests make a file through
 * `makeFile` and open it again with unzip, XML or workbook readers, so they judge what another
 * program would find. Others try single helpers on awkward input. The last ones press a button
 * through `exportAs`, with a faked service and link click, to follow the choice between the
 * service's file and one made here.
 */
import { Workbook } from "@cj-tech-master/excelts"
import { strFromU8, unzipSync } from "fflate"
import { expect, it, onTestFinished, vi } from "vitest"
import { page } from "vitest/browser"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type { CanvasExport, ExportedFile } from "#shared/service/export.ts"
import { aCanvas } from "../../../shared/records/canvas/fixtures/aCanvas.ts"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../base/design-system/index.ts"
import { answerService } from "../../service/account/examples/answerService.ts"
import { createCanvaFile, type PrintText } from "./createCanvaFile.ts"
import { dataUrlToBlob } from "./dataUrlToBlob.ts"
import { findMermaidCodeFences } from "./diagrams/findMermaidCodeFences.ts"
import {
  MAX_MERMAID_EXPORT_BLOCKS,
  renderMermaidCodeBlocksForMarkdownExport
} from "./diagrams/renderMermaidCodeBlocksForMarkdownExport.ts"
import { getSafeInlineSvgStyleValue } from "./diagrams/safeSvgStyles.ts"
import { exportPresentationPdfInWorker } from "./exportPresentationPdfInWorker.ts"
import { getExportTypes } from "./exportTypes.ts"
import type { ExportTarget } from "./resolveExportReference.ts"
import { useExportCanva } from "./useExportCanva.ts"

const kindsOf = (canvaType: string, language?: string) =>
  getExportTypes({ canvaType, language }).map(({ kind }) => kind)
const print = async () => new Blob(["printed"])

it("offers what each document can be taken away as", () => {
  expect(kindsOf("text/markdown")).toEqual(["markdown", "docx", "pdf"])
  expect(kindsOf("table")).toEqual(["csv", "xlsx"])
  expect(kindsOf("presentation")).toEqual(["pptx", "pdf"])
  expect(kindsOf("code", "Python")).toEqual(["py"])
  expect(kindsOf("code", "klingon")).toEqual([])
  expect(kindsOf("code").length).toBeGreaterThan(20)
  // Plain objects inherit `constructor`, so a bare lookup by type would find a function here and
  // not an empty list.
  expect(kindsOf("constructor")).toEqual([])
})

/** What a document is as a file. */
async function makeFile(canva: Partial<CanvasRecord>, kind: string): Promise<Blob> {
  const canvas = aCanvas(canva)
  const item = getExportTypes({ canvaType: canvas.type }).find((item) => item.kind === kind)!
  return (await createCanvaFile(canvas, item, print))!
}
const unzip = async (blob: Blob) => unzipSync(new Uint8Array(await blob.arrayBuffer()))
const diagram = "```mermaid\nflowchart LR\n a[Farm] --> b[Press]\n```"

it("draws diagrams so that any program can show them", async () => {
  // The first fence sits in a list item, with CRLF line ends and an indent of two spaces; its
  // drawing has to keep both or it falls out of the list. The second can't be drawn and stays as
  // it was.
  const markdown = `- one\r\n\r\n  ${diagram.replaceAll("\n", "\r\n  ")}\r\n\r\n\`\`\`mermaid\nno diagram\n\`\`\`\n`
  const text = await (await makeFile({ content: markdown }, "markdown")).text()
  const [, svg = ""] =
    /^- one\r\n\r\n {2}```svg\r\n(<svg[^]*<\/svg>)\r\n {2}```\r\n/.exec(text) ?? []
  expect(svg).toContain("Farm")
  // Variables, classes and colour functions need a full CSS engine; plain attributes with hex
  // colours don't.
  expect(svg).not.toMatch(/var\(|color-mix|color\(| style=| class=/)
  expect(svg).toMatch(/ fill="#[\da-f]{6}"/)
  expect(text).toContain("```mermaid\nno diagram\n```")
})

const render = (markdown: string) =>
  renderMermaidCodeBlocksForMarkdownExport(markdown, findMermaidCodeFences(markdown))

it("leaves diagrams as text where there are too many, or where they are examples", async () => {
  // One fence above the limit. The nonsense would stay text in any case, so it is the real diagram
  // at the end that shows that nothing was drawn.
  const many = `${"```mermaid\nnonsense\n```\n".repeat(MAX_MERMAID_EXPORT_BLOCKS)}${diagram}`
  expect(await render(many)).toBe(many)
  for (const text of [`~~~md\n${diagram}\n~~~`, "No diagram", "```mermaid\nflowchart LR\n"]) {
    expect(await render(text)).toBe(text)
  }
})

// At this length, a search that starts over at each line or sign would take time by the square of
// it. In the second text the closing backtick forbids a fence, as the info string after backticks
// may not hold one.
it.each([
  ["blocks that never close", "```mermaid\n".repeat(100_000)],
  ["a long line that opens none", `${"`".repeat(3)}${"~".repeat(100_000)}\``],
  ["a long line of signs", `${"~".repeat(100_000)}\``]
])("comes to the end of %s", (_, markdown) => {
  expect(findMermaidCodeFences(markdown)).toEqual([])
})

it("writes a text for word processors, with its diagrams", async () => {
  const source = "flowchart LR\n a[Farm] --> b[Press]"
  const content = `# Year\n\nWe made **1,210 wheels**, $\\sum_{i=1}^n \\sqrt{x_i} = \\frac{a}{2}$.\n${diagram}\n\`\`\`text\nAs written:\n\`\`\`\n\n\`\`\`\n${source}\n\`\`\`\nDone.`
  const files = await unzip(await makeFile({ content }, "docx"))
  const text = strFromU8(files["word/document.xml"]!)
  expect(text).toContain("1,210 wheels")
  expect(text).toContain("Done.")
  // The source stands in the text twice: the `mermaid` fence becomes a picture, the bare fence
  // stays text, and so one is left.
  expect(text.match(/flowchart/g)).toHaveLength(1)
  expect(text).not.toContain("frac")
  // A selector without a namespace goes by the local name, so `oMath` finds the prefixed element.
  // The LaTeX must have become real parts: the sum's limits, the index under the root, and both
  // halves of the fraction.
  const formula = new DOMParser().parseFromString(text, "text/xml").querySelector("oMath")!
  const places = ["nary > sub", "nary > sup", "rad > e > sSub > sub", "f > num", "f > den"]
  expect(places.map((place) => formula.querySelector(place)?.textContent)).toEqual([
    "i=1",
    "n",
    "i",
    "a",
    "2"
  ])
  const pictures = Object.keys(files).filter((path) => path.startsWith("word/media/"))
  expect(new Set(pictures.map((path) => path.split(".").at(-1)))).toEqual(new Set(["png", "svg"]))
  const png = files[pictures.find((path) => path.endsWith("png"))!]!
  expect(strFromU8(png.slice(1, 4))).toBe("PNG")
  expect(png.length).toBeGreaterThan(1000)
})

it("takes a pasted picture along into a text for word processors", async () => {
  const canvas = document.createElement("canvas")
  const picture = `![Boat](${canvas.toDataURL("image/jpeg")})`
  // The first picture has a data address but no image in it. It has to drop out, leaving neither
  // its address in the text nor a second media file.
  const files = await unzip(
    await makeFile({ content: `Here ![No](data:image/png,x) ${picture}.` }, "docx")
  )
  const text = strFromU8(files["word/document.xml"]!)
  expect(text).not.toContain("data:")
  expect(Object.keys(files).filter((path) => path.startsWith("word/media/"))).toHaveLength(1)
})

it.each([
  "Cheese,Per kilo,Code\n=Fjellost,24.50,007\n",
  "| Cheese | Per kilo | Code |\n| --- | --- | --- |\n| =Fjellost | 24.50 | 007 |\n"
])("makes files of the table %j", async (content) => {
  expect(await (await makeFile({ type: "table", content }, "csv")).text()).toMatch(
    /^Cheese,Per kilo,Code\r?\n=Fjellost,24.50,007\s*$/
  )
  const workbook = new Workbook()
  const file = await makeFile({ type: "table", content, title: "Prices: 2026/27" }, "xlsx")
  await workbook.xlsx.load(new Uint8Array(await file.arrayBuffer()))
  // `:` and `/` each turn into a space, and a space already followed the colon: hence two after
  // `Prices`.
  const sheet = workbook.getWorksheet("Prices  2026 27")!
  // Row values count from 1, so the first place is empty. `=Fjellost` stays text and no formula,
  // 24.50 becomes a number, and 007 stays text to keep its zeros.
  expect(sheet.getRow(2).values).toEqual([undefined, "=Fjellost", 24.5, "007"])
})

it("packs a project as it is", async () => {
  const folder = {
    entryPoint: "index.js",
    files: {
      "index.js": { content: "é" },
      "../evil": { content: "" },
      "logo.png": { content: "iVBORw==", encoding: "base64" }
    }
  }
  const files = await unzip(await makeFile({ type: "react", folder }, "zip"))
  // `../evil` would unpack outside the folder, so it is left out; the metadata file is added.
  expect(Object.keys(files)).toEqual(["canvas-metadata.md", "index.js", "logo.png"])
  expect(strFromU8(files["index.js"]!)).toBe("é")
  expect(files["logo.png"]).toHaveLength(4)
  await expect(makeFile({ type: "react", folder: null }, "zip")).rejects.toThrow(
    "requires a folder"
  )
})

it("says why there is no PDF of a deck, and stops when nobody wants it any more", async () => {
  const damaged = new ArrayBuffer(3)
  await expect(exportPresentationPdfInWorker(damaged)).rejects.toThrow(Error)
  // The buffer is handed over to the worker, not copied, so it is empty here even after a failure.
  // The next call therefore needs a new one.
  expect(damaged.byteLength).toBe(0)
  const leaving = new AbortController()
  const pdf = exportPresentationPdfInWorker(new ArrayBuffer(3), "Prices", leaving.signal)
  leaving.abort(new Error("Not wanted"))
  // The promise rejects with the reason given to `abort`, not with the complaint about three
  // damaged bytes.
  await expect(pdf).rejects.toThrow("Not wanted")
})

it.each([
  { url: "data:text/plain;charset=utf-8,a%20%C3%A9", type: "text/plain", text: "a é" },
  { url: "data:;BASE64,YWI=", type: "text/csv", text: "ab" },
  { url: "data:,a,b", type: "text/csv", text: "a,b" }
])("reads $url", async ({ url, type, text }) => {
  // The second argument is the type for addresses that name none, as in the last two cases. In
  // `data:,a,b` only the first comma ends the head.
  const blob = dataUrlToBlob(url, "text/csv")!
  expect({ type: blob.type, text: await blob.text() }).toEqual({ type, text })
})

it.each([
  ["url(#grad-1)", "url(#grad-1)"],
  [' URL( "#a" ) ', "url(#a)"],
  ["url(#a b)", undefined],
  ["url(/other.svg#a)", undefined],
  ["url(https://evil.example/#a)", undefined],
  ["url(#a) url(#b)", undefined],
  ["DATA:text/html,a", undefined],
  ["//evil.example", undefined],
  [" 4 2 ", "4 2"],
  ["", undefined]
])("keeps the style %j as %j", (value, safe) => {
  // A reference passes only if it points into the same drawing, and comes out in one spelling.
  // Those to other files or hosts give undefined.
  expect(getSafeInlineSvgStyleValue(value)).toBe(safe)
})

/** Presses the button. `saved` are the names of files. */
async function exportAs(
  kind: "xlsx" | "pdf",
  flushPendingSave: NonNullable<ExportTarget["flushPendingSave"]>,
  answer: (request: CanvasExport) => ExportedFile | null,
  printText: PrintText = print
) {
  const saved: string[] = []
  const click = vi.spyOn(HTMLAnchorElement.prototype, "click")
  // A download ends in a click on a link. Catching it keeps the browser from saving, and
  // `download` tells the file name. An arrow function would not get the link as `this`.
  click.mockImplementation(function (this: HTMLAnchorElement) {
    saved.push(this.download)
  })
  onTestFinished(() => click.mockRestore())
  const asked = answerService({ "export.exportMutation": answer })
  const type = kind === "xlsx" ? "table" : "text/markdown"
  const item = getExportTypes({ canvaType: type }).find((item) => item.kind === kind)!
  const canva = aCanvas({ type, title: "Prices: 2026/27" })
  function Export() {
    const { exportCanva } = useExportCanva({ chatId: "talk", flushPendingSave }, printText)
    return <button onClick={() => void exportCanva(canva, item)}>Export</button>
  }
  await mount(
    <>
      <SivoInternalToaster />
      <Export />
    </>
  )
  await page.getByRole("button", { name: "Export" }).click()
  return { saved, asked }
}

it("exports the version that holds the person's last words", async () => {
  // The flush answers with version 2, and the request has to name that version. The click only
  // starts the export, which is why `saved` is polled.
  const { saved, asked } = await exportAs(
    "xlsx",
    async () => ({ status: "saved", canvas: { id: "report", version: 2 } }),
    () => ({ data: "UEs=" })
  )
  await expect.poll(() => saved).toEqual(["Prices 2026 27.xlsx"])
  expect(asked).toEqual([
    'export.exportMutation {"source":"chat","chatId":"talk","canvasId":"report","canvasVersion":2,"exportType":"xlsx"}'
  ])
})

// After a failed save the service lacks the newest text, so it isn't asked at all. After
// `unchanged` it is asked once, and its null leads to a file made here.
it.each([
  { when: "the last words can't be saved", status: "failed", asks: 0 },
  { when: "the service has no file", status: "unchanged", asks: 1 }
] as const)("makes the file by itself when $when", async ({ status, asks }) => {
  const { saved, asked } = await exportAs(
    "xlsx",
    async () => ({ status }),
    () => null
  )
  await expect.poll(() => saved).toEqual(["Prices 2026 27.xlsx"])
  expect(asked).toHaveLength(asks)
})

const failToPrint = async () => Promise.reject(new Error("Nothing to print"))

it("says so when there is no file", async () => {
  // Both ways fail: the service answers null and the printer rejects. That has to end in a
  // message, without a download.
  const { saved } = await exportAs(
    "pdf",
    async () => ({ status: "unchanged" }),
    () => null,
    failToPrint
  )
  await expect.element(page.getByText(/^The file couldn’t be made/)).toBeVisible()
  expect(saved).toEqual([])
})
