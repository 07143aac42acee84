/*
 * Provides two gallery examples of document cards: a column of documents that differ in kind and
 * length, and a single draft that is still being written. Both stand inside a CanvaProvider, which
 * holds the document that is open beside the chat.
 */
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { getSyntheticDraftCanva } from "#shared/records/chat/getSyntheticDraftCanva.ts"
import type { GallerySection } from "../../../../base/design-system/gallery/GallerySection.ts"
import { CanvaProvider } from "../../../open-canvas/index.ts"
import { InlineCanva } from "./InlineCanva.tsx"

/**
 * One text with a heading, bold words and a table with a right-aligned column, so that a card has
 * several kinds of markdown to draw.
 */
const report = `# The year at the dairy

Milk came late, and the cheese with it. **Three** batches won a prize.

| Month | Wheels |
| --- | ---: |
| May | 120 |
| June | 164 |

`

/**
 * The given fields come last and win over the draft's and over the title and version set here,
 * which is how the writing example gets back to version 0.
 */
const aCanvas = (fields: Partial<CanvasRecord>): CanvasRecord => ({
  ...getSyntheticDraftCanva({ type: "draft_canva", draftId: "", content: "" }, {}),
  title: "The year at the dairy",
  version: 1,
  ...fields
})

/**
 * The ids serve as React keys in the column, so they must differ. The long one repeats a sentence
 * 99 times to outgrow an excerpt, and the last has neither title nor content.
 */
const documents = [
  aCanvas({ id: "short", content: report }),
  aCanvas({
    id: "long",
    version: 3,
    versionIndex: 3,
    content: report + "Rind by rind, wheel by wheel. ".repeat(99)
  }),
  aCanvas({
    id: "code",
    type: "code",
    title: "countWheels.ts",
    options: { language: "typescript" },
    content: "export const countWheels = (wheels: readonly Wheel[]) => wheels.length\n"
  }),
  aCanvas({ id: "deck", type: "presentation", title: "Prizes", content: "" }),
  aCanvas({ id: "empty", title: "", content: "" })
]

const Cards = () => (
  <CanvaProvider>
    <div className="flex w-160 max-w-full flex-col gap-4 px-4">
      {documents.map((canva) => (
        <InlineCanva key={canva.id} canva={canva} />
      ))}
    </div>
  </CanvaProvider>
)

const Writing = () => (
  <CanvaProvider>
    <div className="w-160 max-w-full px-4">
      <InlineCanva canva={aCanvas({ id: "draft", version: 0, content: report })} isWriting />
    </div>
  </CanvaProvider>
)

export default {
  title: "Documents in answers",
  examples: { Cards, Writing }
} satisfies GallerySection
