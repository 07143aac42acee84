/*
 * Pastes samples of clipboard data into a mounted editor and compares the content it holds
 * afterwards. The table of sources runs with formatting on, where content reads as Markdown. The
 * tests after it cover plain mode, long texts at the two length limits, and pictures that come as
 * files. The samples at the top imitate the HTML of different programs, including parts that must
 * not arrive.
 */
import { describe, expect, it, vi } from "vitest"
import { EMPTY_SLASH_NODE_ATTRS } from "../../content/composerSchema.ts"
import { FOLDED_TEXT_LENGTH, MAX_UNFOLDED_TEXT_LENGTH } from "../../content/pastedTexts.ts"
import { mountEditor, textContent } from "../examples/mountEditor.tsx"
import type { RichTextEditorProps } from "../RichTextEditorProps.ts"

/**
 * The lists here are paragraphs: mso-list names the level, and the number or bullet is text in a
 * span of its own. Both must become real nested lists without the typed markers, and the hidden
 * "secret" must be gone.
 */
const wordProcessor = `<html xmlns:o="urn:schemas-microsoft-com:office:office"><head><style>p{color:red}</style></head><body>
<!--StartFragment-->
<h1 style='mso-style-next:Normal'><span lang=EN-US>Plan<o:p></o:p></span></h1>
<p class=MsoNormal><b style='mso-bidi-font-weight:normal'>Now</b><span style='color:#C00000'> or never</span><span style='mso-hide:all;display:none'>secret</span></p>
<p class=MsoListParagraphCxSpFirst style='text-indent:-18.0pt;mso-list:l0 level1 lfo1'><![if !supportLists]><span style='mso-list:Ignore'>1.<span style='font:7.0pt "Times New Roman"'>&nbsp;&nbsp; </span></span><![endif]>First</p>
<p class=MsoListParagraphCxSpMiddle style='margin-left:72.0pt;mso-list:l0 level2 lfo1'><![if !supportLists]><span style='font-family:Symbol'><span style='mso-list:Ignore'>·<span>&nbsp; </span></span></span><![endif]>Below</p>
<p class=MsoListParagraphCxSpLast style='text-indent:-18.0pt;mso-list:l0 level1 lfo1'><![if !supportLists]><span style='mso-list:Ignore'>2.<span>&nbsp; </span></span><![endif]>Second</p>
<!--EndFragment--></body></html>`

/**
 * The last cell is empty and gets its text from its value: kind 4 leads to the entry "4", which is
 * true, so "true" appears. The other cells try a bold style, a line break and a "|" that has to be
 * escaped.
 */
const spreadsheet = `<google-sheets-html-origin><style type="text/css"><!--td {border: 1px solid #ccc;}--></style>
<table xmlns="http://www.w3.org/1999/xhtml" cellspacing="0" dir="ltr"><colgroup><col width="100"/><col width="100"/></colgroup><tbody>
<tr style="height:21px;"><td style="font-weight:bold;" data-sheets-value="{&quot;1&quot;:2,&quot;2&quot;:&quot;City&quot;}">City</td><td>Since|until</td><td>Done</td></tr>
<tr><td>Ulm<br/>Süd</td><td style="text-align:right" data-sheets-value="{&quot;1&quot;:3,&quot;3&quot;:854}">854</td><td data-sheets-value="{&quot;1&quot;:4,&quot;4&quot;:true}"></td></tr></tbody></table>`

/**
 * The small heading comes out as a paragraph, the underline inside the link goes, and the
 * javascript address leaves only its words. Picture, script and rule leave nothing.
 */
const browser = `<meta charset='utf-8'><div class="card" onclick="steal()"><h4>Small title</h4><p>Read <a href="https://a.org/x"><span style="text-decoration:underline;color:blue">this page</span></a>, <a href="javascript:steal()">not that</a>.</p><img src="https://a.org/pixel.gif"><script>steal()</script><ul><li><p>one</p></li><li>two</li></ul><hr></div>`

const text = (content: string) => ({ type: "text" as const, content })
/**
 * A chip to stand between two texts, so that copying has more than characters to keep.
 */
const plan = {
  type: "slash" as const,
  content: { ...EMPTY_SLASH_NODE_ATTRS, selectedLabel: "Plan", selectedValue: "plan" }
}

it.each([
  {
    of: "a word processor",
    paste: { html: wordProcessor, text: "Plan" },
    content: "# Plan\n\n**Now** or never\n\n1. First\n   * Below\n2. Second"
  },
  {
    of: "a spreadsheet",
    paste: { html: spreadsheet, text: "City\tSince" },
    content: "| **City** | Since\\|until | Done |\n| --- | --- | --- |\n| Ulm Süd | 854 | true |"
  },
  {
    of: "one cell of a spreadsheet",
    paste: { html: "<table><tr><td class=xl65>854</td></tr></table>", text: "854\n" },
    content: "854"
  },
  {
    of: "a browser",
    paste: { html: browser, text: "Small title" },
    content: "Small title\n\nRead [this page](https://a.org/x), not that.\n\n* one\n* two"
  },
  {
    of: "a terminal",
    paste: { text: "\u001b[32m~/app\u001b[0m $ ls *.ts\r\n  main.ts   index.ts\r\n" },
    content: "~/app $ ls *.ts\n  main.ts   index.ts\n"
  },
  {
    of: "code",
    paste: { text: "def area(a):\n    return a*b*c  # https://a.org" },
    content: "def area(a):\n\n    return a\\*b\\*c  # <https://a.org>"
  },
  {
    of: "markdown",
    paste: { text: "## Title\n\n- **one**\n- two" },
    content: "## Title\n\n* **one**\n* two"
  }
])("keeps of $of what it can hold", async ({ paste, content }) => {
  const { editor, paste: pasteInto } = await mountEditor()
  pasteInto(paste)
  // Signs that were plain characters come back escaped: a*b*c reads a\*b\*c here, while pasted
  // Markdown comes back as formatting.
  expect(editor.getContent()).toEqual(textContent(content))
})

it("keeps each character where nothing is formatted, and the chips of another message", async () => {
  // Leading spaces, an empty line, a tab, Markdown signs and a line end at the close all have to
  // come back unchanged.
  const trace = '  File "a/__init__.py", line 2\n\n\tkeep = *a_b*, `c` \\ https://a.org\n'
  const { editor, paste: pasteInto, press } = await mountEditor({ isPlainText: true })
  // The HTML says something else on purpose. It holds no chips, so plain mode must take the text
  // alone.
  pasteInto({ text: trace, html: browser })
  expect(editor.getContent()).toEqual(textContent(trace))
  editor.setContent([text("*a* "), plan, text("b")])
  // Selects all and cuts. The chip then travels in the clipboard's HTML, which plain mode must
  // accept on the paste below.
  await press("{Control>}ax{/Control}")
  expect(editor.getContent()).toEqual([])
  await press("{Control>}v{/Control}")
  expect(editor.getContent()).toEqual([text("*a* "), plan, text("b")])
})

it("folds a long text, and unfolds it where it stands", async () => {
  // Each line has five characters, so with a limit divisible by five the text is exactly as long
  // as the shortest one that folds.
  const text = "line\n".repeat(FOLDED_TEXT_LENGTH / 5)
  const pasted = vi.fn<(text: string) => void>()
  const { editor, field, paste, type } = await mountEditor({ onTextPasted: pasted })
  await type("See ")
  paste({ text })
  // The folded text is followed by a space, which is why this word comes back as " there".
  await type("there")
  // The callback gets the whole text, and only once, although the document shows it folded.
  expect(pasted.mock.calls).toEqual([[text]])
  expect(editor.getContent()).toEqual([
    { type: "text", content: "See " },
    { type: "text", content: text, isPasted: true },
    { type: "text", content: " there" }
  ])
  await field.getByRole("button").click()
  expect(editor.getPlainText()).toBe(`See ${text} there`)
})

it("keeps a text folded over which the editor would stand still, whatever formatting it has", async () => {
  // One word more than fits the limit, so the DOM paste listener takes the text before any HTML is
  // parsed.
  const text = "word ".repeat(MAX_UNFOLDED_TEXT_LENGTH / 5 + 1)
  const { editor, field, paste } = await mountEditor()
  paste({ text, html: `<p>${text}</p>` })
  // The click must change nothing. `force` makes it go ahead without the usual wait for the button
  // to be ready.
  await field.getByRole("button").click({ force: true })
  const content = [
    { type: "text", content: text, isPasted: true },
    { type: "text", content: " " }
  ] as const
  expect(editor.getContent()).toEqual(content)
  // Setting the same content again shows that the text stays folded on this way in as well, not
  // just after a paste.
  editor.setContent(content)
  expect(editor.getContent()).toEqual(content)
})

const takeFiles = () => vi.fn<NonNullable<RichTextEditorProps["onFiles"]>>()

describe("pictures", () => {
  const picture = new File(["x"], "shot.png", { type: "image/png" })
  it("go on as files when nothing else was copied", async () => {
    const onFiles = takeFiles()
    const { editor, paste } = await mountEditor({ onFiles })
    // There is no text, so pictures are looked for, and the file is used rather than the address
    // in the HTML.
    paste({ files: [picture], html: '<img src="https://a.org/shot.png">' })
    expect(onFiles.mock.calls).toEqual([[[expect.objectContaining({ name: "shot.png" })], "paste"]])
    expect(editor.getContent()).toEqual([])
  })

  it("give way to the text of a spreadsheet, which copies both", async () => {
    const onFiles = takeFiles()
    const { editor, paste } = await mountEditor({ onFiles })
    // The text is not blank, so handlePaste does not look at the files at all.
    paste({ files: [picture], text: "854" })
    expect(onFiles).not.toHaveBeenCalled()
    expect(editor.getContent()).toEqual(textContent("854"))
  })
})
