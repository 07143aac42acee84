/*
 * Checks how files are read, named and converted, with a fake main process that gives one fixed
 * result. The reading cases cover the order in `fetchFileBlob`: the main process first for an
 * address of another origin, then the page by itself after a refusal. The naming and PNG cases use
 * real blobs and addresses and need no main process.
 */
import { expect, it } from "vitest"
import type { DownloadResult } from "#shared/desktop/storage-transfer/index.ts"
import { convertImageToPng } from "./convertImageToPng.ts"
import { downloadImage, imageFileNameOf } from "./downloadImage.ts"
import { fetchFileBlob } from "./fetchFileBlob.ts"
import { dataUrlOf } from "./readImageDataUrl.ts"

/**
 * A data URL never has the page's origin, so the main process is asked first, yet the page can
 * read it without a network. That makes it fit to show what happens after a refusal.
 */
const picture = "data:image/svg+xml,<svg/>"
const nowhere = "https://nowhere.invalid/a.png"

/**
 * Ignores the address and the size limit; the result is settled from the start.
 */
const hostThat = (result: DownloadResult) => ({
  downloadFromStorage: () => ({ result: Promise.resolve(result), cancel: () => {} })
})
const bytes = new TextEncoder().encode("stored")

// `read` is a part of the text or of the error message. For "/" the host would say "too_large", so
// an answer of "http 4", as in "http 404", proves that it was not asked.
it.each<{ what: string; url: string; result?: DownloadResult; read: string }>([
  {
    what: "the main process's bytes",
    url: nowhere,
    result: { type: "completed", bytes },
    read: "stored"
  },
  { what: "a page's own file by itself", url: "/", result: { type: "too_large" }, read: "http 4" },
  {
    what: "what the main process refuses",
    url: picture,
    result: { type: "refused" },
    read: "<svg/>"
  },
  {
    what: "nothing after two refusals",
    url: nowhere,
    result: { type: "refused" },
    read: "refused"
  },
  {
    what: "no file that is too large",
    url: picture,
    result: { type: "too_large" },
    read: "too_large"
  },
  {
    what: "no answer with an error",
    url: picture,
    result: { type: "http_error", status: 403 },
    read: "http 403"
  },
  { what: "nothing without a connection", url: nowhere, read: "network" }
])("reads $what", async ({ url, result, read }) => {
  // Without a result the reader is undefined, as in a plain browser.
  const blob = fetchFileBlob(result && hostThat(result), url)
  const text = await blob.then(
    (file) => file.text(),
    (error: Error) => error.message
  )
  expect(text).toContain(read)
})

// An ending counts only if it is one of an image: "v1.2" becomes "v1.2.png". With neither a name
// nor a type, "image" and "jpg" step in.
it.each([
  ["https://a.test/photo", "image/webp", "photo.webp"],
  ["https://a.test/photo.webp?x=1", "image/webp", "photo.webp"],
  ["https://a.test/plan.svg", "image/svg+xml", "plan.svg"],
  ["https://a.test/plan", "image/svg+xml", "plan.svg"],
  ["https://a.test/pic.png?x=1/2", "image/png", "pic.png"],
  ["https://a.test/v1.2", "image/png", "v1.2.png"],
  ["https://a.test/b/", "", "image.jpg"],
  ["data:image/png;base64,AA/BB", "image/png", "image.png"]
])("saves %s of type %j as %s", (src, type, fileName) => {
  expect(imageFileNameOf(src, type)).toBe(fileName)
})

it("turns a picture into a PNG of its size", async () => {
  // The sides differ, so a swap of width and height would show.
  const canvas = new OffscreenCanvas(3, 2)
  canvas.getContext("2d")!.fillRect(0, 0, 1, 1)
  const jpeg = await canvas.convertToBlob({ type: "image/jpeg" })
  const { blob } = await downloadImage(null, await dataUrlOf(jpeg))
  const png = await convertImageToPng(blob)
  const { width, height } = await createImageBitmap(png)
  expect([png.type, width, height]).toEqual(["image/png", 3, 2])
})
