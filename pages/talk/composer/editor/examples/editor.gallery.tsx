/*
 * Shows the message editor in its typical states for the design system's gallery: empty, with a
 * suggestion, with chips and with formatting. Each example draws the same framed field with
 * different props, and two of them put it into a narrow box to show how long content wraps.
 */
import { QueryClient, QueryClientProvider } from "@tanstack/react-query"
import type { GallerySection } from "../../../../base/design-system/gallery/GallerySection.ts"
import { EMPTY_SLASH_NODE_ATTRS } from "../../content/composerSchema.ts"
import type { ChipRun, EditorContent, SlashNodeAttrs } from "../../content/EditorContent.ts"
import { InternalRichTextEditor } from "../InternalRichTextEditor.tsx"
import type { RichTextEditorProps } from "../RichTextEditorProps.ts"

/**
 * The label doubles as the value unless `others` gives one: it is spread last, so "Web search" can
 * carry the value "web_search".
 */
const chip = (
  subType: string,
  selectedLabel: string,
  others?: Partial<SlashNodeAttrs>
): ChipRun => ({
  type: "slash",
  content: {
    ...EMPTY_SLASH_NODE_ATTRS,
    subType,
    selectedLabel,
    selectedValue: selectedLabel,
    ...others
  }
})

/**
 * Covers the variants of a chip: by subtype, with a value that differs from the label, as an
 * inline file with an empty subtype, and with an icon given as a JSON string.
 */
const chips: EditorContent = [
  { type: "text", content: "Plan the move with " },
  chip("skill", "Travel plans"),
  { type: "text", content: "and " },
  chip("tool", "Web search", { selectedValue: "web_search" }),
  { type: "text", content: ". The files are in " },
  chip("local_folder", "Move to the north"),
  { type: "text", content: "and in " },
  chip("connection", "Calendar"),
  { type: "text", content: ", the contract is " },
  chip("", "contract.pdf", { slashType: "inline-file" }),
  { type: "text", content: ". Ask " },
  chip("plugin", "Maps", { pluginIcon: '{"variant":"brand","glyph":"plugin"}' }),
  { type: "text", content: "for the way." }
]

/**
 * Markdown with inline marks, nested lists, a quote, a code block and a table. The indentation
 * counts: three spaces make the bullets children of "the flat". Backticks are escaped because the
 * text is itself a template string.
 */
const formatted = `## What I need

A list of **everything** that has to be done *before* the ++first of May++, ~~not after~~, as in [last year's plan](https://a.org/plan):

1. the flat
   * keys
   * \`meter.csv\`
2. the school

> Start with the school.

\`\`\`ts
const first = new Date(2027, 4, 1)
\`\`\`

| Who | What |
| --- | --- |
| Ada | School |
| Ben | Flat |`

/**
 * The props come after the label, so an example may replace it. The frame belongs to the gallery;
 * the editor draws none of this.
 */
function Field(props: Partial<RichTextEditorProps>) {
  return (
    <QueryClientProvider client={queryClient}>
      <div className="m-4 max-w-measure rounded-card-md bg-card px-4 py-3 ring-1 ring-control">
        <InternalRichTextEditor label="Message" {...props} />
      </div>
    </QueryClientProvider>
  )
}

/**
 * One client for all examples, made outside the component so that rendering again keeps its cache.
 */
const queryClient = new QueryClient()

/**
 * `satisfies` checks the shape without widening the type of the export.
 */
export default {
  title: "Message editor",
  examples: {
    Empty: () => <Field placeholder="Ask anything, or type / for skills and files" />,
    Suggestion: () => <Field suggestion="Which of these schools has a garden?" />,
    "Long suggestion": () => (
      <div className="w-80">
        <Field suggestion="Which of these schools has a garden, and which of them is closest to the new flat?" />
      </div>
    ),
    Chips: () => <Field initialContent={chips} />,
    "Chips in a narrow window": () => (
      <div className="w-60">
        <Field initialContent={chips} />
      </div>
    ),
    Formatted: () => <Field initialContent={[{ type: "text", content: formatted }]} />
  }
} satisfies GallerySection
