/*
 * Tests the Markdown editor in a browser: it is mounted, gets key presses, clicks and paste
 * events, and the text it reports is compared with the expected file. Most of this starts with
 * openFile, whose file object follows each reported change. Expectations on the text poll, since
 * they may run before the editor has reported.
 */
import { useState } from "react"
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { dataUrlOf } from "../../parts/links/index.ts"
import { FileMarkdownEditor } from "./editor/FileMarkdownEditor.ts"
import { MarkdownEditor, type MarkdownEditorProps } from "./editor/MarkdownEditor.tsx"
import { hydrateCustomEmojis } from "./emoji/hydrateCustomEmojis.ts"
import { createFileMarkdownClipboardItem } from "./selection/clipboard.ts"

/** An editor whose owner keeps what it says, as a file's draft does. */
async function openFile(text: string, props: Partial<MarkdownEditorProps> = {}) {
  const file = { text }
  function Owner() {
    const [content, setContent] = useState(text)
    const change = (changed: string) => {
      file.text = changed
      setContent(changed)
    }
    // The props come last, so a test's own onMarkdownChange takes the place of change, and
    // file.text then stays as it was opened.
    return <MarkdownEditor label="File" content={content} onMarkdownChange={change} {...props} />
  }
  await mount(<Owner />)
  const field = page.getByRole("textbox", { name: "File" })
  return {
    file,
    field,
    /** Puts the cursor behind a text. */
    goBehind: (searched: string) => {
      const element = field.element() as HTMLElement
      // Looks at one text node at a time, so a text that formatting splits isn't found. The first
      // match wins.
      const texts = document.createTreeWalker(element, NodeFilter.SHOW_TEXT)
      element.focus()
      while (texts.nextNode()) {
        const { data } = texts.currentNode as Text
        const index = data.indexOf(searched)
        if (index >= 0) {
          getSelection()!.collapse(texts.currentNode, index + searched.length)
          // The browser tells of it only later, and the next key may come before.
          document.dispatchEvent(new Event("selectionchange"))
          return
        }
      }
      throw new Error(`There is no ${searched}`)
    },
    paste: (pasted: string, html?: string) => {
      const clipboardData = new DataTransfer()
      clipboardData.setData("text/plain", pasted)
      if (html !== undefined) clipboardData.setData("text/html", html)
      const event = new ClipboardEvent("paste", { clipboardData, bubbles: true, cancelable: true })
      field.element().dispatchEvent(event)
    }
  }
}

// The bullets have two spaces behind them, which a freshly written list need not have: a new item
// comes out as "* new" while its neighbours keep theirs.
it.each([
  { when: "a word", at: "one", keys: " more", gives: "# Plan\n\n*  one more\n*  two\n" },
  { when: "an item", at: "one", keys: "{Enter}new", gives: "# Plan\n\n*  one\n* new\n*  two\n" },
  {
    when: "Enter in a heading",
    at: "Pl",
    keys: "{Enter}",
    gives: "# Pl\n\nan\n\n*  one\n*  two\n"
  },
  { when: "bold", at: "two", keys: " **x**", gives: "# Plan\n\n*  one\n*  two **x**\n" },
  { when: "a formula", at: "two", keys: " $x^2$", gives: "# Plan\n\n*  one\n*  two $x^2$\n" },
  { when: "two prices", at: "two", keys: " $5 or $6", gives: "# Plan\n\n*  one\n*  two $5 or $6\n" }
])("writes $when into the file", async ({ at, keys, gives }) => {
  const { file, goBehind } = await openFile("# Plan\n\n*  one\n*  two\n")
  goBehind(at)
  await userEvent.keyboard(keys)
  await expect.poll(() => file.text).toBe(gives)
})

it("gives the file back as it was after undo, and takes a task's tick", async () => {
  // Line ends with \r\n, a heading underlined by === and three spaces behind the bullet would
  // easily get lost if the whole file were written anew.
  const text = "Setext\r\n===\r\n\r\n-   [ ] call _them_\r\n"
  const { file, goBehind } = await openFile(text)
  goBehind("call")
  await userEvent.keyboard(" now")
  await expect.poll(() => file.text).toBe(text.replace("call", "call now"))
  // Letters that came slowly are steps of their own.
  const undo = async () => {
    await userEvent.keyboard("{Control>}z{/Control}")
    return file.text
  }
  // The poll itself presses the keys: each try undoes one more step, until the text is the opened
  // one.
  await expect.poll(undo).toBe(text)
  await userEvent.click(page.getByRole("checkbox"))
  await expect.poll(() => file.text).toBe(text.replace("[ ]", "[x]"))
})

it("shows notes by their names and diagrams as drawings, until the cursor comes to their source", async () => {
  const text =
    "Milk[^1] and [^x].\n\n```mermaid\nflowchart LR\n  a[Farm] --> b[Press]\n```\n\n[^1]: https://a.example/\n"
  const { file, field, goBehind } = await openFile(text)
  // A missing element counts as height 0 too, so the check for more than 20 is what shows that the
  // source is there.
  const sizeOf = (selector: string) =>
    field.element().querySelector(selector)?.getBoundingClientRect().height ?? 0
  const marks = () =>
    Array.from(field.element().querySelectorAll(".note-mark"), (mark) => mark.textContent)
  // One mark is the reference and one the note itself. The sign with x has no note and gets none.
  expect(marks()).toEqual(["1", "1"])
  await expect.poll(() => sizeOf(".file-markdown-code pre")).toBe(0)
  goBehind("flowchart")
  await expect.poll(() => sizeOf(".file-markdown-code pre")).toBeGreaterThan(20)
  goBehind("Milk")
  await expect.poll(() => sizeOf(".file-markdown-code pre")).toBe(0)
  // Behind "Milk" the cursor touches the start of the reference, which counts as being in it, so
  // only the note's mark is left.
  await expect.poll(marks).toEqual(["1"])
  await userEvent.keyboard(" too")
  await expect.poll(() => file.text).toBe(text.replace("Milk", "Milk too"))
})

// Markdown comes in as blocks and two lines of code as a fenced block, while a single line joins
// the paragraph at the cursor.
it.each([
  { pasted: "## Title\n\n- a\n- b", gives: "here\n\n## Title\n\n- a\n- b\n" },
  {
    pasted: "const a = 1\nconst b = a",
    gives: "here\n\n```javascript\nconst a = 1\nconst b = a\n```\n"
  },
  { pasted: "const a = 1", gives: "hereconst a = 1\n" }
])("pastes $pasted as what it is", async ({ pasted, gives }) => {
  const { file, goBehind, paste } = await openFile("here\n")
  goBehind("here")
  paste(pasted)
  await expect.poll(() => file.text).toBe(gives)
})

it("begins a row behind the last cell of a table", async () => {
  const { file, goBehind } = await openFile("| a | b |\n| --- | ---: |\n| 1 | 2 |\n")
  goBehind("1")
  // The first Tab goes from 1 to 2, the second finds no further cell and adds a row, and the third
  // goes to the cell beside 3.
  await userEvent.keyboard("{Tab}{Tab}3{Tab}4")
  await expect.poll(() => file.text).toBe("| a | b |\n| --- | ---: |\n| 1 | 2 |\n| 3 | 4 |\n")
  const cells = page.getByRole("cell").elements()
  const [second, fourth] = [cells.at(-3), cells.at(-1)].map((cell) => getComputedStyle(cell!))
  expect(fourth!.textAlign).toBe(second!.textAlign)
})

it("selects on by keys past a table", async () => {
  const { file, goBehind } = await openFile("# Plan\n\n## Sold\n\n| a |\n| --- |\n| 1 |\n\nEnd\n")
  goBehind("Sold")
  // The anchor is at the start of "Sold" and the head goes past the table to the start of "End",
  // so Backspace takes the heading and the table together.
  await userEvent.keyboard("{Home}{Shift>}{ArrowDown}{/Shift}{Backspace}")
  await expect.poll(() => file.text).toBe("# Plan\n\nEnd\n")
})

/** As office programs copy one. */
const officeItem = (level: number, mark: string, text: string) =>
  `<p class=MsoListParagraph style='mso-list:l0 level${level} lfo1'><![if !supportLists]><span style='mso-list:Ignore'>${mark}<span>&nbsp; </span></span><![endif]>${text}<o:p></o:p></p>`

// Such a program's list items are paragraphs whose style names the level, with the number or
// bullet as text in a span. Levels 1, 2 and 1 must come out as a nested list, without that text in
// the items.
it("keeps the formats of a text from an office program", async () => {
  const { file, goBehind, paste } = await openFile("here\n")
  goBehind("here")
  await userEvent.keyboard("{Enter}")
  paste(
    "Findings\r\nUp;\r\nDown;\r\n1.\tNorth\r\no\tCoast\r\n2.\tSouth\r\nRegion\t2026\r\nEast\t12\r\nEnd",
    `<h2>Findings<o:p></o:p></h2><p class=MsoNormal><b>Up</b>;</p><p class=MsoNormal>Down;</p>
     ${officeItem(1, "1.", "North")}${officeItem(2, "o", "Coast")}${officeItem(1, "2.", "South")}
     <table><tr><td><p>Region</p></td><td><p>2026</p></td></tr><tr><td><p>East</p></td><td><p>12</p></td></tr></table>
     <p class=MsoNormal>End</p>`
  )
  await expect
    .poll(() => file.text)
    .toBe(
      "here\n\n## Findings\n\n**Up**;\n\nDown;\n\n1. North\n   - Coast\n2. South\n\n| Region | 2026 |\n| --- | --- |\n| East | 12 |\n\nEnd\n"
    )
})

it("shows what changed, and never saves it", async () => {
  const onMarkdownChange = vi.fn<(text: string) => void>()
  const text = "# Plan\n\n- one\n- _three_\n\n```ts\nnew\n```\n"
  const earlier = "# Plan\n\n- one\n- two\n\n```ts\nold\n```\n"
  const { field } = await openFile(text, { comparedContent: earlier, onMarkdownChange })
  const shown = (type: string) =>
    Array.from(
      field.element().querySelectorAll(`[data-change=${type}]`),
      (mark) => mark.textContent
    )
  // The code block differs as well, yet it adds nothing to either list and is drawn once, not as
  // an old and a new one.
  expect([shown("removed"), shown("added")]).toEqual([["two"], ["three"]])
  expect(field.element().querySelectorAll("pre")).toHaveLength(1)
  await expect.element(field).toHaveAttribute("contenteditable", "false")
  expect(onMarkdownChange).not.toHaveBeenCalled()
})

it("colours code, also after a change", async () => {
  const { field, goBehind } = await openFile("```ts\nconst a = 1\n```\n")
  const keywords = () =>
    Array.from(field.element().querySelectorAll(".code-keyword"), (piece) => piece.textContent)
  await expect.poll(keywords).toEqual(["const"])
  goBehind("1")
  // Enter stays within the code block, so "let" must be coloured on a new line while "const" is
  // still found once.
  await userEvent.keyboard("{Enter}let b")
  await expect.poll(keywords).toEqual(["const", "let"])
})

it("takes what somebody else writes, and forgets nothing that was typed", async () => {
  const onMarkdownChange = vi.fn<(text: string, changed: string) => void>()
  let write: ((text: string) => void) | undefined
  function Owner() {
    const [content, setContent] = useState("one\n\ntwo\n")
    write = setContent
    return <MarkdownEditor label="File" {...{ content, onMarkdownChange }} />
  }
  await mount(<Owner />)
  const field = page.getByRole("textbox", { name: "File" })
  write!("one\n\n*  new\n")
  await expect.element(field).toHaveTextContent("onenew")
  await userEvent.click(page.getByText("new"))
  await userEvent.keyboard("{End}er")
  // Follows right on the typing, which must still be reported although the content is replaced.
  write!("agent\n")
  await expect.poll(() => onMarkdownChange.mock.lastCall?.[0]).toBe("one\n\n*  newer\n")
  // Each with the text that it was typed into: by now the owner has another one.
  const [texts, changed] = [0, 1].map((place) =>
    onMarkdownChange.mock.calls.map((call) => call[place])
  )
  // The second argument runs one step behind the first. If "e" and "r" are reported apart, the
  // first report is based on "new" and the second on "newe".
  expect(changed).toEqual(["one\n\n*  new\n", ...texts!.slice(0, -1)])
})

it("formats what is selected", async () => {
  const { file, goBehind } = await openFile("some words\n")
  goBehind("some")
  await userEvent.keyboard("{Control>}{Shift>}{ArrowLeft}{/Shift}{/Control}")
  await userEvent.click(page.getByRole("button", { name: "Bold" }))
  await expect.poll(() => file.text).toBe("**some** words\n")
  await userEvent.click(page.getByRole("button", { name: "Heading", exact: true }))
  await expect.poll(() => file.text).toBe("## **some** words\n")
})

it("names no kind of block where several are selected", async () => {
  const { goBehind } = await openFile("# one\n\ntwo\n")
  const pressed = page.getByRole("button", { pressed: true })
  goBehind("two")
  await userEvent.keyboard("{Shift>}{Home}{/Shift}")
  await expect.element(pressed).toHaveAccessibleName("Text")
  // Until here the selection lay within "two", a paragraph, so Text was pressed. Now it reaches
  // into the heading, and with two kinds no button is pressed, though Text is still offered.
  await userEvent.keyboard("{Shift>}{ArrowUp}{/Shift}")
  await expect.element(pressed).not.toBeInTheDocument()
  await expect.element(page.getByRole("button", { name: "Text" })).toBeInTheDocument()
})

it("shows a pasted picture", async () => {
  await openFile("![boat](data:image/gif;base64,R0lGODlhAQABAAAAACw=)\n")
  await expect.element(page.getByRole("img", { name: "boat" })).toBeInTheDocument()
})

it("makes a pasted picture so small that its text can be saved", async () => {
  const { file, goBehind, paste } = await openFile("Here\n")
  const canvas = new OffscreenCanvas(700, 500)
  const context = canvas.getContext("2d")!
  const pixels = context.createImageData(700, 500)
  // Noise hardly compresses: 700 * 500 * 3 random bytes are 1,050,000 even before they become a
  // data URL. Every fourth byte is the alpha value and stays at 255, which is opaque.
  pixels.data.forEach((_, index) => {
    pixels.data[index] = index % 4 === 3 ? 255 : Math.random() * 255
  })
  context.putImageData(pixels, 0, 0)
  const large = await dataUrlOf(await canvas.convertToBlob())
  goBehind("Here")
  paste("", `<p>is <img src="${large}" alt="rain"></p>`)
  // Typed right after the paste, when the picture may not be ready yet. The words must still end
  // up behind it.
  await userEvent.keyboard(" and more")
  await expect.poll(() => file.text).toMatch(/^Here ?is !\[rain\]\(data:image\/webp;.* and more\n$/)
  expect(large.length).toBeGreaterThan(1_000_000)
  expect(file.text.length).toBeLessThan(510_000)
  await expect.element(page.getByRole("img", { name: "rain" })).toBeInTheDocument()
})

it("opens a link only when it is meant, and loads no picture", async () => {
  const onOpenLink = vi.fn<(href: string, link: HTMLElement) => void>()
  const { file, field, goBehind } = await openFile("See [it](a.md) ![boat](b.png)\n", {
    onOpenLink
  })
  const link = page.getByRole("link", { name: "it" })
  await userEvent.click(link)
  expect(onOpenLink).not.toHaveBeenCalled()
  await userEvent.click(link, { modifiers: ["ControlOrMeta"] })
  expect(onOpenLink.mock.calls).toEqual([["a.md", link.element()]])
  expect(field.element().querySelector("img[src]")).toBeNull()
  goBehind("See")
  await userEvent.keyboard("{Shift>}{Home}{/Shift}")
  await userEvent.click(page.getByRole("button", { name: "Link" }))
  await userEvent.keyboard("example.com{Enter}")
  const changed = "[See](https://example.com) [it](a.md) ![boat](b.png)\n"
  await expect.poll(() => file.text).toBe(changed)
})

it("shows emojis without a change of the file", () => {
  const onContentChange = vi.fn<() => void>()
  const text = "A :cat:  is *here*.\n"
  const options = { content: text, label: "File", taskLabel: "Done", onContentChange }
  const editor = new FileMarkdownEditor(options)
  const place = document.body.appendChild(document.createElement("div"))
  const unmount = editor.mount(place)
  const seen: unknown[] = []
  const isShown = hydrateCustomEmojis(editor, ({ schema, tr }, range) => {
    seen.push(range)
    // The paragraph's text starts at 1, so "A " covers 1 to 3 and the five characters of ":cat:"
    // cover 3 to 8.
    return tr.replaceWith(3, 8, schema.nodes.custom_emoji!.create({ shortcode: "cat" }))
  })
  // Nothing has focused the editor, so the range is undefined. The emoji is written as its short
  // code, and the double space is kept too.
  expect({ isShown, seen, text: editor.getMarkdown() }).toEqual({
    isShown: true,
    seen: [undefined],
    text
  })
  expect(onContentChange).not.toHaveBeenCalled()
  unmount()
  place.remove()
  // After unmounting there is no live view, so the answer is false before the callback is asked.
  // It would give a transaction.
  expect(hydrateCustomEmojis(editor, ({ tr }) => tr)).toBe(false)
})

/**
 * Capitals tell a drawn emoji from a short code that stayed text.
 */
const renderEmoji = (shortcode: string) => <b>{shortcode.toUpperCase()}</b>

it("offers emojis behind a colon, and writes their short codes", async () => {
  const emoji = { asset: "a", description: null, tags: [], aliasOf: null }
  const customEmojiCatalog = { boat: emoji, our_logo: emoji }
  const text = "*  The :boat: and `:boat:`\n"
  const { file, field, goBehind } = await openFile(text, { customEmojiCatalog, renderEmoji })
  await expect.element(field).toHaveTextContent("The BOAT and :boat:")
  goBehind("The ")
  await userEvent.keyboard(":log")
  await expect.element(page.getByRole("option", { name: "our_logo" })).toBeVisible()
  await userEvent.keyboard("{Enter}")
  await expect.element(field).toHaveTextContent("The OUR_LOGO BOAT and :boat:")
  // Choosing an emoji also puts a space behind it, which keeps it apart from the boat.
  await expect.poll(() => file.text).toBe(text.replace("The", "The :our_logo:"))
})

it("copies in several formats", async () => {
  const copied = vi.fn<() => void>()
  const copy = async () => {
    const texts = { "text/plain": "é", "text/html": "<b>é</b>" }
    await navigator.clipboard.write([createFileMarkdownClipboardItem(undefined, texts)])
    copied()
  }
  await mount(<button onClick={() => void copy()}>Copy</button>)
  // Browsers can demand a user's gesture for writing to the clipboard, hence a real click. The spy
  // is called only once the write has succeeded.
  await userEvent.click(page.getByRole("button", { name: "Copy" }))
  await expect.poll(() => copied.mock.calls).toHaveLength(1)
})
