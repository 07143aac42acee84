/*
 * Runs the PDF viewer in a real browser with small PDFs written as text. The tests follow a file
 * from its bytes to the pages on screen: fitting, jumping, zooming, changing the file, layers and
 * failure. Rendering is asynchronous, so most checks poll.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { PdfFilePreview } from "./PdfFilePreview.tsx"
import { PdfViewer } from "./PdfViewer.tsx"

/** Empty pages of 800 by 1000 pixels. */
function aPdf(pageCount: number): string {
  // Objects 1 and 2 are the catalog and the page tree, so pages start at 3.
  const pages = Array.from({ length: pageCount }, (_, index) => `${index + 3} 0 R`)
  const objects = [
    "<</Type/Catalog/Pages 2 0 R>>",
    `<</Type/Pages/Count ${pageCount}/Kids[${pages.join(" ")}]>>`,
    ...pages.map(() => "<</Type/Page/Parent 2 0 R/MediaBox[0 0 600 750]>>")
  ]
  const text = objects.map((object, index) => `${index + 1} 0 obj${object}endobj\n`).join("")
  // There is no table of offsets; the library recovers by searching for the objects. A page of 600
  // by 750 points is 800 by 1000 pixels at 96 / 72.
  return `%PDF-1.4\n${text}trailer<</Root 1 0 R>>`
}

/**
 * PdfPane sets this attribute once it has measured the pages, so the box is undefined before.
 */
const pageBox = (pageNumber: number) =>
  document.querySelector(`[data-pdf-page="${pageNumber}"]`)?.getBoundingClientRect()
const shownPage = page.getByRole("textbox", { name: "Page" })

it("fits the pages, goes to one, keeps its place while zooming, and begins anew with a new file", async () => {
  // Lets the test change the digest from outside the component.
  let change: ((digest: string) => void) | undefined
  const base64 = btoa(aPdf(60))
  function File() {
    const [digest, setDigest] = useState("1")
    change = setDigest
    const file = { path: "a.pdf", base64, digest, mimeType: "application/pdf" }
    return (
      <div style={{ width: 432, height: 300 }}>
        <PdfFilePreview {...file} />
      </div>
    )
  }
  await mount(<File />)
  // The pane's 432 less 32 of padding leaves 400, a zoom of 50.
  await expect.poll(() => pageBox(1)?.width).toBeCloseTo(400, 0)
  // Ends on 30, the page that the zoom check below measures.
  for (const pageNumber of [20, 40, 60, 30]) {
    await shownPage.fill(`${pageNumber}`)
    // Unlike submit(), this fires the submit event that the field listens to.
    shownPage.element().closest("form")!.requestSubmit()
    await expect
      .poll(() => document.querySelector(`[data-pdf-page="${pageNumber}"] canvas`))
      .not.toBeNull()
    expect(document.querySelectorAll("canvas").length).toBeLessThanOrEqual(12)
  }
  const pane = page.getByRole("document", { name: "a.pdf" }).element().getBoundingClientRect()
  // How far down page 30 the pane's middle lies, as a part of its height, so it can be compared
  // across zooms.
  const middle = () => (pane.top + pane.height / 2 - pageBox(30)!.top) / pageBox(30)!.height
  const before = middle()
  await page.getByRole("button", { name: "Zoom in" }).click()
  // From 400 to 600 wide is a zoom of 75.
  expect(pageBox(30)!.width).toBeCloseTo(600, 0)
  expect(middle()).toBeCloseTo(before, 2)
  // The bytes stay the same; the digest alone makes it a new file.
  change?.("2")
  await expect.element(shownPage).toHaveValue("1")
  await expect.poll(() => pageBox(1)?.width).toBeCloseTo(400, 0)
})

it("draws layers over the pages that have one", async () => {
  const file = new File([aPdf(3)], "a.pdf")
  await mount(
    <div style={{ width: 432, height: 300 }}>
      <PdfViewer
        path="a.pdf"
        file={file}
        renderPageLayer={({ pageNumber }) => pageNumber === 2 && <mark>Here</mark>}
      />
    </div>
  )
  // The other pages get false, for which PdfPageLayer draws nothing.
  await expect.element(page.getByText("Here")).toBeInTheDocument()
  // The parent is the layer's own box, which has to match page 2 exactly.
  await expect
    .poll(() => page.getByText("Here").element().parentElement!.getBoundingClientRect())
    .toEqual(pageBox(2))
})

it("says that a file is no PDF", async () => {
  const file = { path: "a.pdf", base64: btoa("no PDF"), digest: "1", mimeType: "" }
  await mount(<PdfFilePreview {...file} />)
  await expect
    .element(page.getByRole("alert"))
    .toHaveTextContent("a.pdf can’t be shown. It may be damaged.")
})
