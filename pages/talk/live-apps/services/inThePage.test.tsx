/*
 * Tests the download handler and pinOver with real blobs, links and layout. Clicks on links are
 * replaced, so that a save lands in a list that is emptied after each test. The download tests
 * share one handler, whose reader answers any linked address with the same small CSV.
 */
import { afterEach, expect, it } from "vitest"
import {
  createMcpAppDownloadHandler,
  MAX_DOWNLOAD_FILE_BYTES,
  MAX_DOWNLOAD_FILES,
  type SavedFile
} from "./createMcpAppDownloadHandler.ts"
import { pinOver } from "./pinOver.ts"

const saved: Promise<string>[] = []
/**
 * Reads the file back through the link's address. Above 100 bytes its size stands in the result
 * instead of its text, so the largest file needs no huge string.
 */
const save = async (link: HTMLAnchorElement): Promise<string> => {
  const blob = await (await fetch(link.href)).blob()
  return `${link.download} ${blob.type} ${blob.size > 100 ? blob.size : await blob.text()}`
}
// The page would save them for real.
HTMLAnchorElement.prototype.click = function clickLink(this: HTMLAnchorElement) {
  // The promise is added during the click itself, so the number of saves is known before their
  // content has been read.
  saved.push(save(this))
}
afterEach(() => void saved.splice(0))

const text = (uri: string, content = "a") => ({
  type: "resource" as const,
  resource: { uri, text: content }
})
const link = (uri: string, name: string) => ({ type: "resource_link" as const, uri, name })
const reports: SavedFile[] = []
const download = createMcpAppDownloadHandler(
  async (uri) => ({ contents: [{ uri, mimeType: "text/csv", blob: btoa("a;b") }] }),
  (files) => void reports.push(...files)
)

it("saves what an app has, and what its server has", async () => {
  // The embedded file gets its name from the decoded address and, having no type, the fallback
  // one. The link is saved as "list.csv" and not as "1", the last part of its address.
  const contents = [text("ui://a/Prices%20é.txt", "é"), link("file:///data/1", "list.csv")]
  expect(await download({ contents })).toEqual({})
  expect(await Promise.all(saved)).toEqual([
    "Prices é.txt application/octet-stream é",
    "list.csv text/csv a;b"
  ])
  // Sizes count bytes, not characters: "é" takes two in UTF-8.
  expect(reports).toEqual([
    { name: "Prices é.txt", sizeBytes: 2 },
    { name: "list.csv", sizeBytes: 3 }
  ])
})

/**
 * One "a" is one byte, so this text fills the limit exactly and one more letter exceeds it.
 */
const longest = "a".repeat(MAX_DOWNLOAD_FILE_BYTES)
const many = Array.from({ length: MAX_DOWNLOAD_FILES }, (_, index) => text(`ui://a/${index}.txt`))
it.each([
  { what: "nothing", contents: [], count: 0 },
  { what: "as many files as it may", contents: many, count: MAX_DOWNLOAD_FILES },
  { what: "one more", contents: [...many, text("ui://a/b.txt")], count: 0 },
  { what: "the largest file", contents: [text("ui://a/b.txt", longest)], count: 1 },
  {
    what: "a larger one after a small one",
    contents: [text("ui://a/a.txt"), text("ui://a/b.txt", `${longest}a`)],
    count: 0
  },
  { what: "a link into the web", contents: [link("https://a.test/a.txt", "a.txt")], count: 0 },
  {
    what: "damaged bytes",
    contents: [{ type: "resource" as const, resource: { uri: "ui://a/a", blob: "?" } }],
    count: 0
  }
])("saves all or nothing: $what", async ({ contents, count }) => {
  expect(await download({ contents })).toEqual(count > 0 ? {} : { isError: true })
  expect(saved).toHaveLength(count)
  // Lets the blobs be read to the end before the next case starts.
  await Promise.all(saved)
})

it("keeps a frame over a place that grows and moves, until it is released", async () => {
  const slot = document.createElement("div")
  const frame = document.createElement("div")
  slot.style.cssText = "position: absolute; left: 10px; top: 20px; width: 100px; height: 50px"
  // The transition moves the slot over several frames, so placing the frame just once after the
  // change would not pass.
  slot.style.transition = "left 50ms"
  frame.style.position = "fixed"
  document.body.append(slot, frame)
  const places = () =>
    [frame, slot].map((element) => JSON.stringify(element.getBoundingClientRect()))
  const release = pinOver(frame, slot)
  // The frame has to be in place as soon as pinOver returns, without waiting.
  expect(places()[0]).toBe(places()[1])
  slot.style.width = "200px"
  slot.style.left = "80px"
  // Waits for the slot to arrive first; otherwise the two could match at a point along the way and
  // the next check would prove little.
  await expect.poll(() => slot.getBoundingClientRect().left).toBe(80)
  await expect.poll(() => places()[0] === places()[1]).toBe(true)
  release()
  expect(frame.style.width).toBe("")
  slot.remove()
  frame.remove()
})
