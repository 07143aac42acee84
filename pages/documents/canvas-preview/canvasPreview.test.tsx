/*
 * Mounts the preview in a real browser against a small HTML page that answers its messages, and
 * checks what a reader sees while the text beside it changes. Typing makes a new canvas record,
 * the preview hands it to the page, and the answer decides between the drawing and an alert. Two
 * tests move fake intervals forward to reach the moments at which silence counts. The last two
 * call the sending and address functions directly, without mounting anything.
 */
import { useMemo, useState } from "react"
import { expect, it, onTestFinished, vi } from "vitest"
import { page } from "vitest/browser"
import { aCanvas } from "#shared/records/canvas/fixtures/aCanvas.ts"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { installTelemetrySink } from "../../base/telemetry/index.ts"
import { FramedCanva } from "./CanvaPreview.tsx"
import { findRendererAddresses, takeRendererAddress } from "./rendererAddresses.ts"
import { sendCanvaToRenderer } from "./sendCanvaToRenderer.ts"

/** Stands for the renderer: shows texts, and finds something wrong with "broken". */
function aRenderer(): readonly string[] {
  // "broken" is answered before the body is touched, so the earlier text stays. "endless" gets no
  // answer, and neither does a ping. The ready message comes last, when the listener is already
  // there to hear the reply.
  const html = `<!doctype html><body></body><script>
    const tell = (message) => parent.postMessage(message, "*")
    addEventListener("message", ({ data: { type, requestId, data } }) => {
      if (type !== "renderContent") return
      const problem = { kind: "error", message: "Odd word", file: "App.jsx", line: 3 }
      if (data.content === "endless") return
      if (data.content === "broken") return tell({ type: "contentFailed", requestId, problem })
      document.body.textContent = data.content
      tell({ type: "contentRendered", requestId })
    })
    tell({ type: "rendererReady" })
  </script>`
  // A blob address has the origin of the page that made it, which lets the tests read the frame's
  // `contentDocument`.
  const url = URL.createObjectURL(new Blob([html], { type: "text/html" }))
  // Revoked only after the test, because a frame that starts again loads the same address once
  // more.
  onTestFinished(() => URL.revokeObjectURL(url))
  return [url]
}

const ignore = () => {}

/** Somebody writes the document beside its preview. */
function Written({ addresses }: { readonly addresses: readonly string[] }) {
  const [content, setContent] = useState("first")
  // The record stays the same object until the text changes, so rendering again for another reason
  // brings no new version.
  const canvas = useMemo(() => aCanvas({ type: "react", title: "Sales", content }), [content])
  return (
    <div style={{ height: 300 }}>
      <input
        aria-label="Text"
        value={content}
        onChange={({ target }) => setContent(target.value)}
      />
      <FramedCanva canvas={canvas} addresses={addresses} onOpenLink={ignore} />
    </div>
  )
}

it("shows a document, what is wrong with its next version, and the one after that", async () => {
  await mount(<Written addresses={aRenderer()} />)
  const frame = page.getByTitle("Preview of Sales").element() as HTMLIFrameElement
  const shown = () => frame.contentDocument?.body?.textContent
  await expect.poll(shown).toBe("first")
  await page.getByLabelText("Text").fill("broken")
  // The place and the message are separate pieces of the alert; its text content joins them
  // without a space.
  await expect.element(page.getByRole("alert")).toHaveTextContent("App.jsx, line 3Odd word")
  expect(shown()).toBe("first")
  await page.getByLabelText("Text").fill("third")
  await expect.poll(shown).toBe("third")
  await expect.element(page.getByRole("alert")).not.toBeInTheDocument()
})

it("ends what has stopped answering, and starts it again when asked to or when it has changed", async () => {
  // Only intervals wait for the test to move them; timeouts keep running in real time.
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] })
  onTestFinished(() => void vi.useRealTimers())
  await mount(<Written addresses={aRenderer()} />)
  const frame = page.getByTitle("Preview of Sales")
  // Looks the frame up at each call, since the one after a restart is another element.
  const shown = () => (frame.element() as HTMLIFrameElement).contentDocument?.body?.textContent
  await expect.poll(shown).toBe("first")
  // The page never answers a ping, so a minute of intervals is enough silence for the frame to be
  // removed.
  vi.advanceTimersByTime(60_000)
  await expect.element(frame).not.toBeInTheDocument()
  await page.getByRole("button", { name: "Start again" }).click()
  await expect.poll(shown).toBe("first")
  vi.advanceTimersByTime(60_000)
  await expect.element(frame).not.toBeInTheDocument()
  // No button this time: the changed text alone has to bring the frame back.
  await page.getByLabelText("Text").fill("second")
  await expect.poll(shown).toBe("second")
})

it("shows the next version of a document that is never done", async () => {
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] })
  onTestFinished(() => void vi.useRealTimers())
  await mount(<Written addresses={aRenderer()} />)
  const frame = page.getByTitle("Preview of Sales").element() as HTMLIFrameElement
  const shown = () => frame.contentDocument?.body?.textContent
  await expect.poll(shown).toBe("first")
  await page.getByLabelText("Text").fill("endless")
  await page.getByLabelText("Text").fill("third")
  // Far less than the minute above. `frame` is still the first element, and a removed frame has no
  // document, so "third" has to appear in the same one.
  vi.advanceTimersByTime(5000)
  await expect.poll(shown).toBe("third")
})

it("gives each message an id of its own, and tells what was drawn", () => {
  const tracked: unknown[] = []
  installTelemetrySink({
    report() {},
    track: (name, properties) => void tracked.push([name, properties])
  })
  const canvas = aCanvas({ messageId: null, messageVersion: null })
  // There is no window to send to, yet both calls have to return an id and the event is still
  // tracked.
  const ids = [1, 2].map(() => sendCanvaToRenderer(null, "https://a.test/", canvas))
  expect(new Set(ids).size).toBe(2)
  expect(tracked.at(-1)).toEqual([
    "canva.preview.rendered",
    { chat_id: "talk", canva_type: "text/markdown", canva_id: "report", canva_version: 1 }
  ])
})

it("never draws at the app's own origin, and at a site that has rested", () => {
  expect(findRendererAddresses(`${location.origin}/canvas`)).toEqual([])
  expect(findRendererAddresses("https://canvas.test/")).toEqual(["https://canvas.test/"])
  const sites = ["https://a.test/", "https://b.test/"]
  const first = takeRendererAddress(sites)
  const second = takeRendererAddress(sites)
  expect([first.url, second.url]).toEqual(sites)
  // Both sites are free again afterwards, but the second was released first and has rested longer,
  // so it is taken next although it stands later in the list.
  second.release()
  first.release()
  expect(takeRendererAddress(sites).url).toBe(second.url)
})
