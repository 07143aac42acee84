/*
 * Checks the conversions between the composer's flat runs, its document, markdown, message chunks
 * and copied text. Most cases go there and back: runs are parsed into a document or turned into
 * chunks, then written again and compared with what went in. That catches a lost chip, a stray
 * backslash or a pasted text taken for markdown. The last cases cover the rules for what can be
 * offered again, what makes a message alone and how a folder is named.
 */
import { describe, expect, it } from "vitest"
import { hasContentSlashNode, KIVET_MENTION_SUBTYPE } from "./chipKinds.ts"
import { composerBaseSchema, EMPTY_SLASH_NODE_ATTRS } from "./composerSchema.ts"
import {
  contentChunkExtendedToEditorContent,
  editorContentToContentChunkExtended
} from "./contentChunks.ts"
import { createLocalFolderInlineTagChunk } from "./createLocalFolderInlineTagChunk.ts"
import { createMarkdownParser } from "./createMarkdownParser.ts"
import type { EditorRun, SlashNodeAttrs } from "./EditorContent.ts"
import { parseEditorContent, parsePlainEditorContent } from "./parseEditorContent.ts"
import { serializeEditorDocument } from "./serializeEditorDocument.ts"
import { serializeMarkdownSlice } from "./serializeMarkdownSlice.ts"
import { toRecentPrompt } from "./toRecentPrompt.ts"
import { typedEditorContent } from "./typedEditorContent.ts"

const text = (content: string): EditorRun => ({ type: "text", content })
/**
 * Carries a label by default, so that a chip shows up in copied text.
 */
const chip = (attrs: Partial<SlashNodeAttrs> = {}): EditorRun => ({
  type: "slash",
  content: { ...EMPTY_SLASH_NODE_ATTRS, selectedLabel: "Chip", ...attrs }
})

it.each([
  { of: "two lines", read: "one\ntwo", as: 'doc(paragraph("one"), paragraph("two"))' },
  {
    of: "deep headings, which stay as typed",
    read: "## two\n\n#### four\n\n####",
    as: 'doc(heading("two"), paragraph("#### four"), paragraph("####"))'
  },
  {
    of: "further blank lines, as empty paragraphs",
    read: "**a**\n\n\n\nb",
    as: 'doc(paragraph(strong("a")), paragraph, paragraph, paragraph("b"))'
  },
  {
    of: "pictures and rules, which it cannot hold",
    read: "**a** ![x](https://a.org/x.png)\n\n---",
    as: 'doc(paragraph(strong("a"), " !", link("x")), paragraph("---"))'
  },
  {
    of: "addresses that run a script",
    read: "**a** [x](javascript:alert(1))",
    as: 'doc(paragraph(strong("a"), " [x](javascript:alert(1))"))'
  }
])("reads $of", ({ read, as }) => {
  // The printed form of a document names nodes and marks but no attributes, so the level of a
  // heading is not compared here.
  expect(parseEditorContent([text(read)]).toString()).toBe(as)
})

it("reads blank lines between paragraphs beyond the first as empty paragraphs", () => {
  // Four line breaks make three blank lines. The first only parts the two paragraphs; the other
  // two become empty ones.
  const document = createMarkdownParser(composerBaseSchema).parse("a\n\n\n\nb")
  expect(document.toString()).toBe('doc(paragraph("a"), paragraph, paragraph, paragraph("b"))')
})

describe("writes", () => {
  it.each([
    "2026. A good year",
    "snake_case, 2 * 3 * 4 and [brackets] stay\n\n  as they are",
    "C:\\Users\\me <3 && a",
    "| not | a table",
    "**Bold**, ++lined++ and ~~gone~~\n\n* one\n* two\n\n- another list",
    "| a | b \\| c |\n| --- | --- |\n| 1 | `x` |"
  ])("%j as it was", (content) => {
    // Expecting one equal run also fails when the writer adds an escape, picks another list sign
    // or splits the text.
    expect(serializeEditorDocument(parseEditorContent([text(content)]))).toEqual([text(content)])
  })

  it("lines beside a chip without gathering backslashes", () => {
    const typed = [chip(), text("look at [this] *now*\n\n  and *that*")]
    // Reads the asterisks as typed signs, not as emphasis. The writer therefore has to escape
    // them, while the brackets, which form no link, stay bare.
    const document = parsePlainEditorContent(typed, composerBaseSchema)
    const written = serializeEditorDocument(document)
    expect(written[1]).toEqual(text("look at [this] \\*now\\*\n\n  and \\*that\\*"))
    // Reading the escaped lines as markdown gives the same document, so another round of writing
    // starts from the same place and adds no further backslashes.
    expect(parseEditorContent(written).eq(document)).toBe(true)
  })

  it.each([
    { bold: "「強調」", after: "です", content: "**「強調**」です" },
    { bold: "Note: ", after: "none", content: "**Note:** none" }
  ])("$bold before $after so that it stays bold", ({ bold, after, content }) => {
    // Built by hand, since the bold must cover exactly the brackets or the trailing space.
    // Markdown doesn't close bold between 」 and a letter, nor after a space, so the writer has to
    // move these signs outside or the formatting is lost on reading.
    const { marks, nodes } = composerBaseSchema
    const strong = [marks.strong!.create()]
    const texts = [composerBaseSchema.text(bold, strong), composerBaseSchema.text(after)]
    const document = nodes.doc!.create(null, nodes.paragraph!.create(null, texts))
    expect(serializeEditorDocument(document)).toEqual([text(content)])
  })

  it("a chip without the space that follows it in the document", () => {
    const content = [chip(), text("word")]
    const document = parseEditorContent(content)
    // Reading puts the space behind the chip and writing takes it away again, so the runs hold
    // "word" and the document " word".
    expect(document.textContent).toBe(" word")
    expect(serializeEditorDocument(document)).toEqual(content)
  })
})

it("keeps a chip where markdown has no place for one", () => {
  // The chip stands in the middle of a link's address. Only its survival is checked, not what
  // becomes of the text around it.
  const content = [text("[**a**](https://a.org/"), chip(), text(")")]
  expect(serializeEditorDocument(parseEditorContent(content))).toContainEqual(chip())
})

it("sends and stores chips whole but for the icon of a plugin", () => {
  const plugin = { subType: "plugin", selectedValue: "p", pluginName: "maps" }
  const content = [
    text("Ask "),
    chip({ subType: "skill", skillId: "s", selectedValue: "/skills/a", icon: "🙂" }),
    chip({ slashType: "inline-file", selectedValue: "position" }),
    text("and"),
    chip({ subType: "room", selectedDescription: "Of another surface", iconUrl: "/a.png" })
  ]
  // The plugin goes in with an icon and is expected back without it. The chip of kind "room" shows
  // that an unknown `subType` passes through unchanged.
  const there = editorContentToContentChunkExtended([
    ...content,
    chip({ ...plugin, pluginIcon: "{}" })
  ])
  expect(contentChunkExtendedToEditorContent(there)).toEqual([...content, chip(plugin)])
})

describe("keeps a long pasted text as it is", () => {
  // 34 characters repeated 200 times make 6,800, with underscores, asterisks, blank lines and a #
  // that would all change if read as markdown.
  const log = "  __init__ *warn*\n\n\n# not a title\n".repeat(200)
  const pasted: EditorRun = { type: "text", content: log, isPasted: true }
  // Begins with a space because one follows the folded text in the document, and here it belongs
  // to the run behind.
  const question = text(" What **is** this?")

  it.each([
    { when: "alone", content: [pasted, text(" ")] },
    { when: "between words", content: [text("See "), pasted, question] },
    { when: "twice", content: [pasted, text(" "), pasted, text(" ")] },
    { when: "below a list", content: [text("* one\n* two\n\n"), pasted, text(" ")] },
    { when: "beside a chip", content: [chip(), pasted, text(" "), chip()] },
    { when: "beside a long typed text", content: [text("word ".repeat(2000)), pasted, question] }
  ])("$when", ({ content }) => {
    const document = parseEditorContent(content)
    expect(serializeEditorDocument(document)).toEqual(content)
    // Chunks carry no `isPasted`, so the mark must be found again from the texts alone. The typed
    // text of 10,000 characters is longer than the log and must still come back unmarked.
    const sent = editorContentToContentChunkExtended(content)
    expect(contentChunkExtendedToEditorContent(sent)).toEqual(content)
  })

  it.each([
    { client: "without spaces", sent: [text("See"), text(log), text("**there**")] },
    { client: "without a word behind it", sent: [text("See"), text(log)] }
  ])("of another client, $client", ({ sent }) => {
    const read = contentChunkExtendedToEditorContent(editorContentToContentChunkExtended(sent))
    // Only the long run gains the mark. Its neighbours come back as sent, even with no space
    // between them.
    expect(read).toEqual(sent.with(1, pasted))
  })
})

it("keeps a pasted text apart, and shows other lines as they were seen", () => {
  const pasted = [text("see "), text("long text")]
  // The two runs stay apart although both are plain text and neither is marked as pasted.
  expect(typedEditorContent(pasted)).toEqual(pasted)
  expect(typedEditorContent([text("**a**\n\nb")])).toEqual([text("**a**\nb")])
})

it.each([
  { of: "text", content: [text("C:\\Users of 2\\*3\\*4")], copied: "C:\\Users of 2*3*4" },
  { of: "a word of a heading", content: [text("# Title")], copied: "Title" },
  { of: "formatted lines", content: [text("**a**\n\n* b")], copied: "**a**\n\n* b" },
  {
    of: "chips, by their names",
    content: [
      text("Ask "),
      chip({ subType: KIVET_MENTION_SUBTYPE, selectedLabel: "Ada" }),
      text("about "),
      chip()
    ],
    copied: "Ask @Ada about Chip"
  }
])("copies $of", ({ content, copied }) => {
  // Leaving out the first and last position cuts inside the outer blocks, as a selection of their
  // content does. So "# Title" is copied as a word, without its heading sign.
  const document = parseEditorContent(content)
  expect(serializeMarkdownSlice(document.slice(1, document.content.size - 1))).toBe(copied)
})

it.each([
  { prompt: [text(" \n")], again: undefined },
  { prompt: [chip({ slashType: "inline-file" })], again: undefined },
  { prompt: [chip({ slashType: "inline-file" }), text("a")], again: [text("a")] },
  { prompt: [chip()], again: [chip()] }
])("offers $prompt again as $again", ({ prompt, again }) => {
  // Blank text gives nothing to offer. A file chip is dropped, which leaves nothing if it stood
  // alone and "a" if text followed; another chip is kept even by itself.
  expect(toRecentPrompt(prompt)).toEqual(again)
})

it.each([
  { chip: { subType: "skill", selectedValue: "/a" }, isEnough: false },
  { chip: { subType: "skill", skillId: "a" }, isEnough: true },
  { chip: { subType: "library", selectedValue: "a" }, isEnough: false },
  { chip: { subType: "host:review", selectedValue: "a" }, isEnough: true },
  { chip: { subType: "tool", selectedValue: "unknown" }, isEnough: false }
])("$chip alone makes a message: $isEnough", ({ chip: attrs, isEnough }) => {
  // A skill counts by its `skillId`, so a path alone is not enough. A library doesn't count even
  // with a value, a kind with the "host:" prefix does, and a tool must be one that work mode
  // offers.
  expect(hasContentSlashNode([chip(attrs)])).toBe(isEnough)
})

it.each([
  { path: "~", label: "~" },
  { path: "~/Projects/site", label: "site" },
  { path: "~\\Projects\\site", label: "site" },
  { path: "C:\\Work", label: "Work" },
  { path: "/", label: "/" },
  { path: "Projects", label: undefined },
  { path: "~\\con:fig", label: undefined },
  { path: "/home/`id`", label: undefined },
  { path: "/home/\u202Egnp.exe", label: undefined },
  { path: `/${"a".repeat(2000)}`, label: undefined }
])("names the folder $path $label", ({ path, label }) => {
  // The label is the last part of the path, with either slash, while "~" and "/" name themselves.
  // A relative path, a colon or backtick in a name, a sign that reverses the writing direction and
  // an overlong path yield no label.
  expect(createLocalFolderInlineTagChunk(path)?.label).toBe(label)
})
