/*
 * Checks what WendleMarkdown adds to plain Markdown: emojis and how they are copied, the limit on
 * pictures, and custom elements. The last need the caller's transforms and components, which must
 * work together with the built-in ones. Each case draws into a real document, since selection and
 * copying depend on it.
 */
import { describe, expect, it } from "vitest"
import { serializeCustomElementPayloadToMarkdownTag } from "#shared/records/chat/index.ts"
import type { RagReferenceNode } from "../custom-elements/customElementNodes.ts"
import { CUSTOM_ELEMENT_MARKDOWN_TRANSFORMS } from "../custom-elements/customElementTransforms.ts"
import { draw } from "../fixtures/draw.ts"
import type { MarkdownComponents } from "../renderer/MarkdownComponents.ts"
import { WendleMarkdown } from "./WendleMarkdown.tsx"

function Emoji() {
  return <b data-custom-emoji="logo" />
}

function textOf(element: HTMLElement): string | null {
  return element.textContent
}

function view(text: string, isDone = false) {
  return <WendleMarkdown isDone={isDone}>{text}</WendleMarkdown>
}

describe("custom emojis", () => {
  it("stand in the text, and a caller may draw them", () => {
    const text = "Our :Logo: and [a :logo:](/b)"
    const { element, redraw } = draw(<WendleMarkdown>{text}</WendleMarkdown>)
    // The text has two shortcodes, yet a single emoji is expected. "Logo" finds it in spite of its
    // capital.
    expect(element.querySelectorAll("[data-custom-emoji=logo]")).toHaveLength(1)
    redraw(<WendleMarkdown components={{ customEmoji: Emoji }}>{text}</WendleMarkdown>)
    expect(element.querySelectorAll("b")).toHaveLength(1)
  })

  it("show no colon before the shortcode is complete", () => {
    const { element, redraw } = draw(view("Our :lo"))
    // While the text grows, ":lo" may still become a shortcode, so it is held back. A space after
    // it, or the end of the text, settles that it is plain text.
    expect(textOf(element)).toBe("Our ")
    redraw(view("Our :lo and"))
    expect(textOf(element)).toBe("Our :lo and")
    redraw(view("Our :lo", true))
    expect(textOf(element)).toBe("Our :lo")
  })

  it("are copied as text, without the icons around them", () => {
    const { element } = draw(
      <WendleMarkdown>{"**Our** :Logo:, ![icon](https://a.test/b.png)"}</WendleMarkdown>
    )
    getSelection()!.selectAllChildren(element)
    const clipboardData = new DataTransfer()
    // The event must bubble to reach the copy handler on the wrapper, and must be cancelable for
    // defaultPrevented to become true.
    const event = new ClipboardEvent("copy", { clipboardData, bubbles: true, cancelable: true })
    element.querySelector("p")!.dispatchEvent(event)
    expect(event.defaultPrevented).toBe(true)
    // The emoji is copied as its shortcode in lower case, and the picture as its alt text.
    expect(clipboardData.getData("text/plain").trim()).toBe("Our :logo:, icon")
    expect(clipboardData.getData("text/html")).not.toContain("svg")
  })
})

it("loads the service's pictures only", () => {
  const addresses = ["https://evil.test/a", "//evil.test/b", "/own.png"]
  const text = addresses.map((address) => `![Plan](<${address}>)`).join("\n")
  const { element } = draw(<WendleMarkdown>{text}</WendleMarkdown>)
  const loaded = Array.from(element.querySelectorAll("img"), (img) => img.getAttribute("src"))
  expect(loaded).toEqual(["/own.png"])
  // Each refused picture leaves its alt text. The loaded one adds no text, so the string ends with
  // the line break before it.
  expect(textOf(element)).toBe("Plan\nPlan\n")
})

describe("custom elements", () => {
  const components: MarkdownComponents = {
    "custom-element": ({ element }: { readonly element: unknown }) => (
      <i>{JSON.stringify(element)}</i>
    ),
    ragReference: ({ node }: { readonly node: RagReferenceNode }) => (
      <i>{node.referenceIds.join()}</i>
    )
  }
  // Writes the payload as a tag behind "See " and returns the HTML drawn for it, with anything in
  // "after" following the tag.
  const htmlOf = (type: string, attributes: Readonly<Record<string, unknown>>, after = "") => {
    const tag = serializeCustomElementPayloadToMarkdownTag({ type, attributes })
    const { element } = draw(
      <WendleMarkdown
        components={components}
        unstable_transforms={CUSTOM_ELEMENT_MARKDOWN_TRANSFORMS}
      >
        {`See ${tag}${after}`}
      </WendleMarkdown>
    )
    return element.querySelector(".markdown")?.innerHTML
  }
  // Wraps "a" in as many rows as asked: nest(2) is a Row with a Row with "a".
  const nest = (depth: number): unknown =>
    depth === 0 ? "a" : { name: "Row", props: { children: [nest(depth - 1)] } }

  it("draws a picture", () => {
    // The paragraph turns into a div, and a line break sets the picture apart from the words
    // before it.
    expect(htmlOf("image", { referenceId: "1" })).toBe(
      '<div>See <br><i>{"type":"image","attributes":{"referenceId":"1"}}</i></div>'
    )
  })

  // The picture fails here because its referenceId is the number 1, where the case above passes
  // the string "1".
  it.each([
    { what: "a picture without its source", type: "image", attributes: { referenceId: 1 } },
    { what: "what it does not know", type: "script", attributes: {} },
    {
      what: "what is nested too deep",
      type: "render_component",
      attributes: { component: nest(200) }
    }
  ])("leaves out $what", ({ type, attributes }) => {
    expect(htmlOf(type, attributes)).toBe("<p>See </p>")
  })

  it("draws citations in the line", () => {
    const attributes = { contentChunkIndex: 0, referenceIds: [1, 2] }
    expect(htmlOf("rag-reference", attributes, ".")).toBe("<p>See <i>1,2</i>.</p>")
    // Without contentChunkIndex the citation is dropped, but the full stop behind it stays.
    expect(htmlOf("rag-reference", { referenceIds: [1] }, ".")).toBe("<p>See .</p>")
  })
})
