/*
 * Compares the whole serialized output of sandboxedHtmlDocument for small documents, so the order
 * of the attributes and the place of the policy count too. The last test mounts HtmlFilePreview
 * and lets a message from the frame race against its load.
 */
import { expect, it } from "vitest"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { sandboxedHtmlDocument } from "../../../base/framed-pages/index.ts"
import { HtmlFilePreview } from "./HtmlFilePreview.tsx"

/**
 * Spelled as outerHTML writes it: http-equiv is set before content, and single quotes stay as they
 * are within double ones.
 */
const policy =
  "<meta http-equiv=\"Content-Security-Policy\" content=\"default-src 'none'; img-src data:; style-src 'unsafe-inline'\">"

it.each([
  {
    when: "keeps the type of the document",
    html: "<!DOCTYPE html><title>A</title>b",
    page: `<!DOCTYPE html><html><head>${policy}<title>A</title></head><body>b</body></html>`
  },
  {
    when: "puts its policy before one of the document, also without a head",
    html: '<meta http-equiv="content-security-policy" content="img-src *">b',
    page: `<html><head>${policy}<meta http-equiv="content-security-policy" content="img-src *"></head><body>b</body></html>`
  },
  {
    when: "takes out what leads away, also from what a frame unfolds",
    html: `<base href="//a.example"><link rel="dns-prefetch" href="//a.example"><meta http-equiv="Refresh" content="0;//a.example"><body><a href="//a.example" ping="//a.example">a</a><form action="//a.example"><button formaction="//a.example">b</button></form><template shadowrootmode="open"><a href="//a.example">c</a></template>`,
    page: `<html><head>${policy}</head><body><a>a</a><form><button>b</button></form><template shadowrootmode="open"><a>c</a></template></body></html>`
  },
  {
    when: "keeps the way to a place in the document",
    html: '<a href="#end">a</a>',
    page: `<html><head>${policy}</head><body><a href="about:srcdoc#end">a</a></body></html>`
  }
])("$when", ({ html, page }) => {
  expect(sandboxedHtmlDocument(html)).toBe(page)
})

it("runs nothing", async () => {
  // The listener stands before the frame is mounted, so an early message isn't missed. Both the
  // script and the image's onerror would send one, and it would win the race with its event in
  // place of "shown".
  const runs = new Promise((resolve) => addEventListener("message", resolve, { once: true }))
  const shown = new Promise<string>((resolve) => {
    void mount(
      <HtmlFilePreview
        path="a.html"
        text={
          '<script>parent.postMessage("ran", "*")</script><img src="x" onerror="parent.postMessage(1, `*`)">'
        }
        onOpened={() => resolve("shown")}
      />
    )
  })
  expect(await Promise.race([runs, shown])).toBe("shown")
})
