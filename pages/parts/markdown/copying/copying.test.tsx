/*
 * Checks in a real page what lands on the clipboard, for a selection and for a whole message. The
 * selection tests draw two messages, select between two words and send a copy event through
 * handleSelectionCopy. The others call the clipboard functions directly, with message data, a
 * drawn element or both.
 */
import { describe, expect, it } from "vitest"
import { serializeCustomElementPayloadToMarkdownTag } from "#shared/records/chat/index.ts"
import { EnglishTexts } from "../../../base/i18n/index.ts"
import { WendleMarkdown } from "../chat/WendleMarkdown.tsx"
import { draw } from "../fixtures/draw.ts"
import { createTextHtmlClipboardItem, createTextPlainClipboardItem } from "./copyMessage.ts"
import { drawDiagramPictures } from "./diagramPictures.ts"
import { getTextContent } from "./getTextContent.ts"
import { handleSelectionCopy } from "./handleSelectionCopy.ts"
import { getElementParentMessageMetadata } from "./messageMarks.ts"
import { CARD } from "./nonCopyable.ts"
import { cleanTextStyles, convertNewlinesToBreaks } from "./preparePaste.ts"

/**
 * The first answer has an emoji, a nested list, a table, tasks and a formula; the second has code
 * with an empty line and a footnote. Tests select by words in them, so a changed word can move
 * where a selection begins or ends.
 */
const answers = [
  "First :logo: and **bold**\n\n1. one\n2. two\n   - nested\n3. three\n\n| Room | Hours |\n|---|--:|\n| cold | 4 h |\n| warm | 9 |\n\n- [x] cool\n- [ ] turn\n\nSo $x^2$ it is",
  "```ts\nlet a = 1\n\nlet b\n```\n\nThe end[^1]\n\n[^1]: of 3 days"
]

/**
 * Around each answer stands what a page adds: a time and a button that can't be selected, a box of
 * steps with a style element, and a list that starts at 4.
 */
async function showMessages(): Promise<HTMLElement> {
  const { element } = draw(
    <EnglishTexts>
      <section onCopy={handleSelectionCopy}>
        {answers.map((answer, index) => (
          <article key={answer} data-message-id={`m${index}`} data-message-version="3">
            <div className="select-none">09:14</div>
            <div>
              <style>{"p { color: red }"}</style>
              <button type="button">Worked</button>
              <ul>
                <li>Read it</li>
              </ul>
            </div>
            <div data-message-part-type="answer">
              <WendleMarkdown>{answer}</WendleMarkdown>
            </div>
            <ol>
              <li value={4}>Log</li>
            </ol>
            <button type="button" className="select-none">
              Retry
            </button>
          </article>
        ))}
      </section>
    </EnglishTexts>
  )
  // The formula may come after the first drawing, and a copy made before that would miss it.
  await expect.poll(() => element.querySelector("math")).not.toBeNull()
  return element
}

/** Selects from the first text that holds `from` up to the end of the first one that holds `to`. */
function copy(element: HTMLElement, from: string, to: string): { text: string; html: string } {
  const start = findText(element, from)
  const end = findText(element, to)
  // The end offset lies behind the last letter of `to`, so that word is selected whole.
  getSelection()!.setBaseAndExtent(
    start,
    start.data.indexOf(from),
    end,
    end.data.indexOf(to) + to.length
  )
  const clipboardData = new DataTransfer()
  // It has to bubble, as the handler sits on an element further up. What the handler writes is
  // read from the same DataTransfer; two empty texts mean that it left the event alone.
  start.parentElement!.dispatchEvent(
    new ClipboardEvent("copy", { clipboardData, bubbles: true, cancelable: true })
  )
  return { text: clipboardData.getData("text/plain"), html: clipboardData.getData("text/html") }
}

/**
 * Goes through the texts in page order, so the first match wins, and fails loudly instead of
 * selecting nothing.
 */
function findText(element: HTMLElement, part: string): Text {
  const texts = document.createTreeWalker(element, NodeFilter.SHOW_TEXT)
  while (texts.nextNode()) {
    if ((texts.currentNode as Text).data.includes(part)) return texts.currentNode as Text
  }
  throw new Error(`Nothing on the page holds ${part}`)
}

describe("a selection", () => {
  it("reads well as text, over two messages with all that stands in them", async () => {
    const { text, html } = copy(await showMessages(), "First", "days")
    // Cells are parted by tabs and nested items indented by two spaces per level, though the
    // source has three. The log keeps its own number 4 instead of starting at 1. The button with
    // "Worked" stands outside a card, so its words stay, while the time and "Retry" can't be
    // selected and go.
    expect(text.trim()).toBe(
      "First :logo: and bold\n\n1. one\n2. two\n  - nested\n3. three\n\nRoom\tHours\ncold\t4 h\nwarm\t9\n\n- [x] cool\n- [ ] turn\n\nSo $x^2$ it is\n\n4. Log\n\n" +
        "Worked\n- Read it\n\nlet a = 1\n\nlet b\n\nThe end[1]\n\n[1] of 3 days"
    )
    expect(html).toContain("<td>cold</td>")
    expect(html).toContain("<pre>let a = 1\n\nlet b</pre>")
    // The last pattern stands for colours that refer to variables of the theme, which mean nothing
    // on another page.
    expect(html).not.toMatch(/Retry|09:14|<svg|<math|var\(--/)
  })

  // Both ends lie in one row, so the range itself holds only cells. The row, the body and the
  // table around them have to be put back, without the head.
  it("of half a table is a table of those rows", async () => {
    const { text, html } = copy(await showMessages(), "cold", "4 h")
    // The tab stands only between cells, and the row ends its line.
    expect(text).toBe("cold\t4 h\n")
    expect(html).toMatch(
      /^<table[^>]*><tbody><tr><td[^>]*>cold<\/td><td[^>]*>4 h<\/td><\/tr><\/tbody><\/table>$/
    )
  })

  it("of a part of a formula is the formula", async () => {
    const element = await showMessages()
    // One letter is selected, and the range grows to the whole formula, which comes out as its
    // source.
    expect(copy(element, "x", "x").text).toBe("$x^2$")
  })

  it("of lines of code keeps them", async () => {
    const { text, html } = copy(await showMessages(), "a = 1", "let b")
    // The selection starts in the middle of the first line, so "let " is missing there, but the
    // empty line stays.
    expect(html).toBe("<pre>a = 1\n\nlet b</pre>")
    // The text has a new line at its end because `pre` closes its line; the HTML has none.
    expect(text).toBe("a = 1\n\nlet b\n")
  })

  it("in an editor is the editor's", () => {
    const { element } = draw(
      <div onCopy={handleSelectionCopy}>
        <p contentEditable suppressContentEditableWarning>
          Draft
        </p>
      </div>
    )
    // The handler returns before it writes anything, so the event stays with the editor.
    expect(copy(element, "Draft", "Draft")).toEqual({ text: "", html: "" })
  })
})

it("loses the colours of the theme, and gets breaks for its new lines outside code", () => {
  const element = document.createElement("div")
  element.innerHTML =
    '<b style="color: red; background: blue; font-weight: 640">a\n\nb</b><pre>c\nd</pre>'
  cleanTextStyles(element)
  convertNewlinesToBreaks(element)
  // Only colours go; the weight stays. Two new lines become two breaks, while the one in `pre` is
  // kept.
  expect(element.innerHTML).toBe('<b style="font-weight: 640;">a<br><br>b</b><pre>c\nd</pre>')
  // The second text is a lone new line after a line that has ended already, so it adds nothing.
  element.replaceChildren("one\n", "\n")
  expect(getTextContent(element)).toBe("one\n")
})

describe("a whole message", () => {
  it("is its markdown without reasoning, and with the words of agency links", () => {
    // One chunk of reasoning, then a link with words, one without, and one to another site that
    // has the agency's prefix only in the middle of its address.
    const contentChunks = [
      { type: "text" as const, text: "Hm", _context: { type: "reasoning" } },
      { type: "text" as const, text: "See [the report](afp://1), [](<afp://2>) and " },
      { type: "text" as const, text: "[this](https://a.test/afp://3)" }
    ]
    // The link without words becomes "AFP", and the one to the other site stays whole.
    expect(createTextPlainClipboardItem({ message: { content: null, contentChunks } })).toBe(
      "See the report, AFP and [this](https://a.test/afp://3)"
    )
    // An empty list of chunks counts as none, so the content is taken.
    const message = { content: "plain", contentChunks: [] }
    expect(createTextPlainClipboardItem({ message })).toBe("plain")
  })

  it("has the words and tables of its cards, without their buttons", () => {
    // One box is a card, the other the drawing of a program. The card mixes what should be kept,
    // such as a table, a number and choices, with a button and a hidden part that should not.
    const { element } = draw(
      <article>
        <div data-message-part-type="answer">
          <p>Two boxes:</p>
          <div>
            <span {...CARD}>
              <p>Small box</p>
              <table>
                <tbody>
                  <tr>
                    <td>Harbour</td>
                    <td>200 g</td>
                  </tr>
                </tbody>
              </table>
              <div aria-hidden>
                <canvas />
                Hovering
              </div>
              <input type="number" defaultValue={6} />
              <label className="select-none">
                <button type="button" role="checkbox" aria-checked />
                <span>Brunost</span>
              </label>
              <button type="button" role="radio" aria-checked={false}>
                Cubes
              </button>
              <button type="button">Order</button>
            </span>
          </div>
          <div className="generated-interface">
            <p>Large box</p>
          </div>
        </div>
      </article>
    )
    const card = serializeCustomElementPayloadToMarkdownTag({
      type: "image",
      attributes: { referenceId: "1" }
    })
    const source = serializeCustomElementPayloadToMarkdownTag({
      type: "rag-reference",
      attributes: { contentChunkIndex: 0, referenceIds: ["1"] }
    })
    // The order is the same as on the page: source mark, card, program, then plain words.
    const text = `Two boxes${source}:\n\n${card}\n\n\`\`\`openui\nroot = Card()\n\`\`\`\n\nYours`
    const message = { content: null, contentChunks: [{ type: "text" as const, text }] }
    // The card and the program give way to what the page shows for them. Choices become ticks, the
    // number field its value, and the source mark leaves nothing.
    expect(createTextPlainClipboardItem({ message, shown: element })).toBe(
      "Two boxes:\n\nSmall box\n\nHarbour\t200 g\n\n6\n[x] Brunost\n[ ] Cubes\n\nLarge box\n\nYours"
    )
    // Without the element there is nothing to read the boxes from: the card drops out and the
    // program stays as code.
    expect(createTextPlainClipboardItem({ message })).toMatch(/^Two boxes:\s+```openui/)
    const html = createTextHtmlClipboardItem({ current: element }) ?? ""
    expect(html).toContain("<td>Harbour</td>")
    expect(html).not.toMatch(/Order|Hovering/)
  })

  it("has pictures of its diagrams", async () => {
    const { element } = draw(
      <EnglishTexts>
        <article data-message-part-type="answer">
          <WendleMarkdown>{"```mermaid\nflowchart LR\nA-->B\n```"}</WendleMarkdown>
        </article>
      </EnglishTexts>
    )
    // The diagram is drawn late, and pictures can be made only of those that are on the page.
    await expect.poll(() => element.querySelector("[data-isolated-svg-host]")).not.toBeNull()
    const diagrams = await drawDiagramPictures(element)
    const html = createTextHtmlClipboardItem({ current: element }, diagrams) ?? ""
    // The image carries its own size, since the PNG has twice as many pixels each way.
    expect(html).toMatch(/<img src="data:image\/png;base64,[^"]+" width="\d+" height="\d+">/)
    // The picture replaces the whole frame of the code block, controls included.
    expect(html).not.toContain("<button")
  })

  it("is the HTML of its answers with plain tables", async () => {
    const element = await showMessages()
    const html = createTextHtmlClipboardItem({ current: element }) ?? ""
    expect(html).toContain("<td>cold</td>")
    expect(html).toContain("<pre>let a = 1\n\nlet b</pre>")
    // Unlike a selection, this takes only the answers, so steps, times and buttons around them are
    // out.
    expect(html).not.toMatch(/Retry|09:14|<button|data-table/)
    expect(createTextHtmlClipboardItem({ current: null })).toBeNull()
    // The search goes up from the table to its article, and the version comes back as a number.
    expect(getElementParentMessageMetadata(element.querySelector("table"))).toEqual({
      messageId: "m0",
      messageVersion: 3
    })
    // This element holds both articles but lies in none, and the search doesn't look down.
    expect(getElementParentMessageMetadata(element)).toBeNull()
  })
})
