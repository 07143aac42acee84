/*
 * Defines what a composer document may contain, starting from the schema of prosemirror-markdown.
 * `createComposerSchema` takes out rules and pictures, narrows headings and adds chips, folded
 * pastes, custom emoji, tables and two more marks. How links are drawn and which are allowed is
 * left to the caller, and `composerBaseSchema` is the variant for shared use. Chips travel through
 * the clipboard as spans with their attributes in JSON, and `slashAttrsOf` turns a chip node back
 * into the attributes of a run.
 */
import { schema as markdownSchema } from "prosemirror-markdown"
import { Schema, type Attrs, type NodeSpec } from "prosemirror-model"
import { tableNodes } from "prosemirror-tables"
import {
  createLinkMarkSpec,
  readCellParagraphsInline,
  type AllowUrl,
  type LinkRenderMode
} from "../../../editors/rich-text/index.ts"
import { chipText } from "./chipKinds.ts"
import type { SlashNodeAttrs } from "./EditorContent.ts"

export const SLASH_NODE_NAME = "slash"
export const PASTED_TEXT_NODE_NAME = "pasted_text"
export const CUSTOM_EMOJI_NODE_NAME = "custom_emoji"

/** Follows every chip and custom emoji, so that the cursor has a place behind it. */
export const INLINE_ATOM_TRAILING_SPACE = " "
/** What may follow a chip without it, once the chip is text. */
export const OPENS_AFTER_CHIP = /^[\s.,;:!?…)\]}'’"”»/–—-]/

export const EMPTY_SLASH_NODE_ATTRS: SlashNodeAttrs = {
  slashType: "text-tag",
  selectedValue: "",
  selectedLabel: "",
  selectedDescription: "",
  subType: "",
  icon: "",
  iconUrl: "",
  componentName: "",
  skillId: ""
}

/** What a composer can hold. */
export function createComposerSchema(renderMode: LinkRenderMode, allowUrl?: AllowUrl): Schema {
  const { nodes, marks } = markdownSchema.spec
  // Each change to the node and mark lists returns a new list, so the markdown schema stays as it
  // was. The marks that `code` excludes must exist in the same schema, or building it throws;
  // underline and strikethrough are therefore appended here.
  return new Schema({
    nodes: nodes
      .remove("horizontal_rule")
      .remove("image")
      .update("heading", headingSpec(nodes.get("heading")))
      .append({
        [SLASH_NODE_NAME]: slashNodeSpec,
        [PASTED_TEXT_NODE_NAME]: pastedTextNodeSpec,
        [CUSTOM_EMOJI_NODE_NAME]: customEmojiNodeSpec,
        ...tableNodeSpecs()
      }),
    marks: marks
      .update("link", createLinkMarkSpec(renderMode, allowUrl))
      .update("code", { ...marks.get("code"), excludes: "strong em link underline strikethrough" })
      .append({
        underline: {
          parseDOM: [{ tag: "u" }, { style: "text-decoration=underline" }],
          toDOM: () => ["u", { style: "text-decoration: underline" }, 0]
        },
        strikethrough: {
          parseDOM: [
            { tag: "s" },
            { tag: "del" },
            { tag: "strike" },
            { style: "text-decoration=line-through" }
          ],
          toDOM: () => ["s", { style: "text-decoration: line-through" }, 0]
        }
      })
  })
}

function headingSpec(spec: NodeSpec | undefined): NodeSpec {
  // There is no parse rule for h4 to h6, so they don't become headings when HTML is read.
  const levels = [1, 2, 3]
  return {
    ...spec,
    content: "inline*",
    parseDOM: levels.map((level) => ({ tag: `h${level}`, attrs: { level } }))
  }
}

/** Tells the chips that were copied here from what any website could put on the clipboard. */
const copyKey = crypto.randomUUID()

/**
 * Attributes come from `EMPTY_SLASH_NODE_ATTRS`, so a field added there becomes one here with its
 * default. The two plugin fields are missing there and need an explicit default of undefined,
 * since ProseMirror demands a value for an attribute without one.
 */
const slashNodeSpec: NodeSpec = {
  inline: true,
  group: "inline",
  atom: true,
  attrs: {
    ...Object.fromEntries(
      Object.entries(EMPTY_SLASH_NODE_ATTRS).map(([name, value]) => [name, { default: value }])
    ),
    pluginName: { default: undefined },
    pluginIcon: { default: undefined }
  },
  toDOM: ({ attrs }) => [
    "span",
    { "data-copied-chip": copyKey, "data-attrs": JSON.stringify(attrs) },
    chipText(attrs as SlashNodeAttrs)
  ],
  parseDOM: [
    {
      tag: `span[data-copied-chip="${copyKey}"]`,
      // The key is made anew whenever the module loads, so a chip copied before a reload or in
      // another tab doesn't match and arrives as its text.
      getAttrs: (chip) => JSON.parse(chip.dataset.attrs ?? "{}") as Attrs
    }
  ]
}

const pastedTextNodeSpec: NodeSpec = {
  inline: true,
  group: "inline",
  atom: true,
  attrs: { text: { default: "", validate: "string" } },
  // Without a parse rule the span is read back as ordinary text, not as a folded node.
  toDOM: ({ attrs }) => ["span", attrs.text as string]
}

/**
 * `shortcode` has no default, so creating an emoji without it throws.
 */
const customEmojiNodeSpec: NodeSpec = {
  inline: true,
  group: "inline",
  atom: true,
  selectable: false,
  attrs: {
    shortcode: { validate: "string" },
    asset: { default: "", validate: "string" },
    description: { default: null, validate: "string|null" }
  },
  toDOM: ({ attrs }) => ["span", `:${attrs.shortcode}:`]
}

function tableNodeSpecs(): Record<string, NodeSpec> {
  // Cells hold inline content directly, with no paragraph between.
  const specs = tableNodes({ tableGroup: "block", cellContent: "inline*", cellAttributes: {} })
  return {
    table: specs.table,
    table_row: specs.table_row,
    table_header: withInlineReading(specs.table_header),
    table_cell: withInlineReading(specs.table_cell)
  }
}

/**
 * HTML often wraps the text of a cell in paragraphs, which have no place in it, so
 * `contentElement` gives the parser an element to read instead. The rules are copied, not changed.
 */
function withInlineReading(cell: NodeSpec): NodeSpec {
  const rules = cell.parseDOM ?? []
  return {
    ...cell,
    parseDOM: rules.map((rule) =>
      Object.assign({}, rule, { contentElement: readCellParagraphsInline })
    )
  }
}

/** The schema that the composer's commands and conversions share. */
export const composerBaseSchema = createComposerSchema("default")

export const slashAttrsOf = ({ attrs }: { readonly attrs: Attrs }): SlashNodeAttrs => {
  // A node carries both plugin attributes even when they are undefined. Leaving those out gives a
  // library chip nine fields, the same as a run that never had them.
  const { pluginName, pluginIcon, ...others } = attrs as SlashNodeAttrs
  return {
    ...others,
    ...(pluginName !== undefined && { pluginName }),
    ...(pluginIcon !== undefined && { pluginIcon })
  }
}
