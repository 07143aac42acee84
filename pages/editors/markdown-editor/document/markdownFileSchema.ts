import { schema as markdownSchema } from "prosemirror-markdown"
import { Schema, type NodeSpec } from "prosemirror-model"
import { tableNodes } from "prosemirror-tables"
import { createLinkMarkSpec, readCellParagraphsInline } from "../../rich-text/index.ts"

/** Text that is code, or stands for something else. It holds no marks. */
const plainText = { content: "text*", marks: "", code: true } as const

const sourceBlock: NodeSpec = {
  ...plainText,
  group: "block",
  defining: true,
  parseDOM: [{ tag: "pre[data-source]", preserveWhitespace: "full", priority: 60 }],
  toDOM: () => ["pre", { "data-source": "" }, 0]
}

const listItem: NodeSpec = {
  content: "block+",
  defining: true,
  // Null: no task.
  attrs: { checked: { default: null, validate: "boolean|null" } },
  parseDOM: [
    {
      tag: "li",
      getAttrs: ({ dataset: { checked } }) => ({ checked: checked ? checked === "true" : null })
    }
  ],
  toDOM: ({ attrs: { checked } }) => [
    "li",
    checked === null ? {} : { "data-checked": String(checked) },
    0
  ]
}

const image: NodeSpec = {
  inline: true,
  group: "inline",
  draggable: true,
  attrs: {
    src: { validate: "string" },
    alt: { default: "", validate: "string" },
    title: { default: null, validate: "string|null" }
  },
  parseDOM: [
    {
      tag: "img[src]",
      getAttrs: (picture) => ({
        src: picture.getAttribute("src"),
        alt: picture.getAttribute("alt") ?? "",
        title: picture.getAttribute("title")
      })
    }
  ],
  // For the clipboard. The editor draws pictures in its own way, which loads nothing unasked.
  toDOM: ({ attrs: { src, alt, title } }) => ["img", { src, alt, title }]
}

const hardBreak: NodeSpec = {
  ...markdownSchema.spec.nodes.get("hard_break"),
  // "<br>" stays what it is.
  attrs: { markup: { default: "\\", validate: "string" } }
}

/** The end of a line in the file, within a paragraph. */
const softBreak: NodeSpec = {
  inline: true,
  group: "inline",
  selectable: false,
  parseDOM: [{ tag: "span[data-soft-break]" }],
  toDOM: () => ["span", { "data-soft-break": "" }, " "],
  leafText: () => " "
}

const customEmoji: NodeSpec = {
  inline: true,
  group: "inline",
  atom: true,
  attrs: {
    shortcode: { validate: "string" },
    asset: { default: "", validate: "string" },
    description: { default: null, validate: "string|null" }
  },
  toDOM: ({ attrs }) => ["span", `:${attrs.shortcode}:`],
  leafText: ({ attrs }) => `:${attrs.shortcode}:`
}

const tables = tableNodes({
  tableGroup: "block",
  cellContent: "inline*",
  cellAttributes: {
    align: {
      default: null,
      getFromDOM: (cell) => cell.style.textAlign || null,
      setDOMAttr: (align, attrs) => {
        if (align) attrs.style = `text-align: ${align as string}`
      }
    }
  }
})

const withInlineCells = (cell: NodeSpec): NodeSpec => ({
  ...cell,
  parseDOM: (cell.parseDOM ?? []).map((rule) =>
    Object.assign({}, rule, { contentElement: readCellParagraphsInline })
  )
})

const { nodes, marks } = markdownSchema.spec
/** Nobody follows it but who knows the way: the editor opens no link by itself. */
const isKnowledgeLink = (url: string): boolean => /^knowledge(?:-metadata)?:/i.test(url)
/** Lists and tables go by what they say, as in answers: the app may run the other way. */
const ownDirection = { dir: "auto" }
const toMark = (is: unknown): string | null => (is ? "true" : null)
const isTight = { default: true, validate: "boolean" }

/** What an opened markdown file can hold. All else stays as it is written, in blocks of source. */
export const markdownFileSchema = new Schema({
  nodes: nodes
    .update("heading", { ...nodes.get("heading"), content: "inline*" })
    .update("bullet_list", {
      ...nodes.get("bullet_list"),
      attrs: { tight: isTight, sign: { default: "-", validate: "string" } },
      toDOM: ({ attrs: { tight } }) => ["ul", { ...ownDirection, "data-tight": toMark(tight) }, 0]
    })
    .update("ordered_list", {
      ...nodes.get("ordered_list"),
      attrs: {
        tight: isTight,
        order: { default: 1, validate: "number" },
        sign: { default: ".", validate: "string" }
      },
      toDOM: ({ attrs: { tight, order } }) => [
        "ol",
        { ...ownDirection, start: order === 1 ? null : order, "data-tight": toMark(tight) },
        0
      ]
    })
    .update("list_item", listItem)
    .update("image", image)
    .update("hard_break", hardBreak)
    .append({
      soft_break: softBreak,
      source_block: sourceBlock,
      math_inline: {
        ...plainText,
        inline: true,
        group: "inline",
        atom: true,
        parseDOM: [{ tag: "math-inline" }],
        toDOM: () => ["math-inline", { class: "math-node" }, 0]
      },
      math_display: {
        ...plainText,
        group: "block",
        atom: true,
        parseDOM: [{ tag: "math-display" }],
        toDOM: () => ["math-display", { class: "math-node" }, 0]
      },
      custom_emoji: customEmoji,
      table: { ...tables.table, toDOM: () => ["table", ownDirection, ["tbody", 0]] },
      table_row: tables.table_row,
      table_header: withInlineCells(tables.table_header),
      table_cell: withInlineCells(tables.table_cell)
    }),
  // The first ones stand around the others. These two only a comparison has.
  marks: marks
    .update("link", createLinkMarkSpec("default", isKnowledgeLink))
    .remove("code")
    .prepend({
      added: { toDOM: () => ["ins", { "data-change": "added" }, 0] },
      removed: { toDOM: () => ["del", { "data-change": "removed" }, 0] }
    })
    .append({
      strikethrough: {
        parseDOM: [{ tag: "s" }, { tag: "del" }, { tag: "strike" }],
        toDOM: () => ["s", 0]
      },
      underline: { parseDOM: [{ tag: "u" }], toDOM: () => ["u", 0] },
      code: { ...marks.get("code"), excludes: "code source" },
      /** HTML in a text, as it is written. */
      source: {
        inclusive: false,
        excludes: "code source",
        parseDOM: [{ tag: "span[data-source]" }],
        toDOM: () => ["span", { "data-source": "" }, 0]
      }
    })
})
