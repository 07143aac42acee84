/*
 * Shows messages filled with content: a conversation, many kinds of parts, sources, an answer that
 * grows, and small components on their own. Chunks go through `aQuestion` or `anAnswer` into a
 * `MessageView`, and the references travel beside them, matched by id. Only `BeingWritten` and
 * `SmallPieces` hold state; the others draw constants.
 */
import { useEffect, useState } from "react"
import {
  serializeCustomElementPayloadToMarkdownTag,
  type ContentChunk,
  type MessageReference
} from "#shared/records/chat/index.ts"
import { SivoButton } from "../../../base/design-system/index.ts"
import { ExternalLinkDialogContent } from "../external-links/ExternalLinkDialogContent.tsx"
import { ActionMessagePart } from "../inline-actions/ActionMessagePart.tsx"
import { InlineUserInputContainer } from "../inline-actions/InlineUserInputContainer.tsx"
import { MessageFeaturePart } from "../inline-actions/MessageFeaturePart.tsx"
import { ReactionCommentField } from "../reactions/ReactionCommentField.tsx"
import { ReasoningItemHeader } from "../reasoning/ReasoningItemHeader.tsx"
import { TypewriterText } from "../reasoning/TypewriterText.tsx"
import { ParametersDisplay } from "../tool-calls/ParametersDisplay.tsx"
import { ToolCallIcons } from "../tool-calls/ToolCallIcons.tsx"
import { anAnswer, aQuestion, aText, MessageView } from "./aMessageView.tsx"
import { coldRoomAnswer, coldRoomQuestion } from "./coldRoom.ts"
import { question, search } from "./exampleChunks.ts"
import { ExamplePage } from "./ExamplePage.tsx"

/**
 * `MessageView` takes a message for the last of its chat unless told otherwise, so the question
 * has to say that it isn't.
 */
function Conversation() {
  return (
    <ExamplePage>
      <MessageView message={coldRoomQuestion} isLastMessage={false} />
      <MessageView message={coldRoomAnswer} />
    </ExamplePage>
  )
}

/**
 * Custom elements travel as tags within Markdown text. The blank lines on both sides keep the tag
 * apart from the text of neighbouring chunks.
 */
const element = (type: string, attributes: Readonly<Record<string, unknown>>) =>
  aText(`\n\n${serializeCustomElementPayloadToMarkdownTag({ type, attributes })}\n\n`)

/**
 * Elements name references by strings, while the references themselves have numbers: `"1"` and
 * `"2"` belong to the ids 1 and 2 that `EveryPart` passes along. The CSV file has no `url`, which
 * shows a file that can't be fetched yet.
 */
const everything: readonly ContentChunk[] = [
  search,
  {
    ...question,
    result: { status: "submitted", value: [{ answer: "The cold room" }, { answer: "Since 2 am" }] }
  },
  aText("Here's all of it."),
  { type: "canva", canvaId: "label", canvaVersion: 2 },
  { type: "draft_canva", draftId: "draft", content: "", title: "Letter", canvasType: "code" },
  { type: "file_url", fileName: "plan.pdf", size: 1_400_000, url: "/plan.pdf" },
  { type: "file_url", fileName: "not there yet.csv", mimeType: "text/csv" },
  { type: "file_url", fileName: "shelves.png", mimeType: "image/png", url: "/favicons/oska.svg" },
  { type: "generated_image", title: "Your ripening room" },
  {
    type: "plugin_change_proposal",
    chunkId: "1",
    proposalId: "1",
    pluginName: "cheese-log",
    description: "Keeps a diary of each wheel",
    components: [{ name: "turn-the-wheels", description: "Says which are due today" }]
  },
  {
    type: "skill_change_proposal",
    chunkId: "2",
    proposalId: "2",
    state: "validated",
    title: "Label texts",
    markdown: "Name the milk first."
  },
  {
    type: "scheduled_task",
    title: "Read the log of the cold room",
    schedule: { type: "recurring", cron: "30 7 * * 1-5" }
  },
  element("link-cards", { referenceIds: ["1"] }),
  element("image", { referenceId: "2" }),
  element("render_component", { component: { name: "Thermometer" } })
]

/**
 * The question carries what stands outside its text as well: a quote, a file and a comment on a
 * passage. The answer needs its `references` beside the chunks, or the ids in the elements would
 * point at nothing.
 */
function EveryPart() {
  return (
    <ExamplePage>
      <MessageView
        message={aQuestion({
          contentChunks: [
            { type: "inline_tag", value: "label", label: "Label writer", subType: "skill" },
            aText(" Write the label.\n\nIt may be short.")
          ],
          quotedContent: "Soft cheese from raw milk",
          files: [{ type: "image", name: "rind.png", url: "", inlineId: null }],
          reviewComments: [
            {
              id: "comment",
              instruction: "Shorter, and without the year",
              anchor: { type: "text", selectedText: "Aged since 2019" }
            }
          ]
        })}
        isLastMessage={false}
      />
      <MessageView
        message={anAnswer(everything, {
          references: [
            {
              id: 1,
              title: "How to build a ripening room",
              url: "https://alpinedairies.example/"
            },
            { id: 2, title: "Shelves of spruce" }
          ]
        })}
      />
    </ExamplePage>
  )
}

/**
 * Several ids still make one chunk: `cite(3, 2)` gives a single reference with both, in that
 * order.
 */
const cite = (...referenceIds: number[]): ContentChunk => ({ type: "reference", referenceIds })

/**
 * Width and height, from wide to tall, so that a gallery has to cope with unequal shapes.
 */
const sizes = [
  [1600, 900],
  [700, 1200],
  [1200, 1200],
  [2400, 700],
  [900, 900]
] as const

/**
 * The shelves continue after the three references above them: index 0 gets the id 4, index 4 the
 * id 8. `Sources` lists `"4"` to `"8"` by hand, so a new reference or size has to be carried over
 * there. All five share one address, so only `metadata` tells their shapes apart.
 */
const references: readonly MessageReference[] = [
  { id: 1, title: "Milk price falls again", source: "AFP", url: "newsml.1", date: "2026-04-28" },
  { id: 2, title: "Pays farmers two cents above the average", source: "memories" },
  {
    id: 3,
    title: "Dairy futures, week 18",
    url: "https://dairyexchange.example/18",
    snippets: ["Butter is stable. Contracts for June close at 46.4 cents."]
  },
  ...sizes.map(([width, height], index) => ({
    id: 4 + index,
    title: `Shelves ${index + 1}`,
    url: "/favicons/oska.svg",
    metadata: { width, height, original_page_url: "https://dairy.example/" }
  }))
]

function Sources() {
  // For the second answer, which cites nothing: its only source lies in the result of the search.
  const found = { sources: [{ title: "Dairy futures", url: "https://dairyexchange.example/18" }] }
  return (
    <ExamplePage>
      <MessageView
        message={anAnswer(
          [
            aText("The price fell"),
            cite(1),
            aText(", and the exchange expects 46 cents in June"),
            cite(3, 2),
            aText("."),
            element("link-cards", { referenceIds: ["3"] }),
            element("image-gallery", { referenceIds: ["4", "5", "6", "7", "8"] }),
            element("image", { referenceId: "4" })
          ],
          { references: [...references] }
        )}
      />
      <MessageView
        message={anAnswer([{ ...search, publicResult: found }, aText("Nobody knows.")])}
      />
    </ExamplePage>
  )
}

/**
 * Chunks of other types turn into empty strings, so the tool calls and references vanish and the
 * texts join without a gap.
 */
const text = coldRoomAnswer.contentChunks?.map((chunk) => (chunk.type === "text" ? chunk.text : ""))
const written = text?.join("") ?? ""

/**
 * Starts with the whole text, so nothing moves until the button sets the length to 0. From then on
 * each new length plans the next one, 12 characters more after 30 ms, or about 400 characters a
 * second.
 */
function BeingWritten() {
  const [length, setLength] = useState(written.length)
  // Derived from the length, so it can't disagree with the text shown. It also locks the button
  // until a run has ended.
  const isGenerating = length < written.length
  useEffect(() => {
    if (!isGenerating) return undefined
    // The last step may go too far: of 100 characters, 96 are followed by 108. `slice` then still
    // gives all 100, and `isGenerating` turns false, which ends the chain.
    const timer = setTimeout(() => setLength(length + 12), 30)
    // Drops the planned step when the example is removed, so that no timer outlives it.
    return () => clearTimeout(timer)
  }, [length, isGenerating])
  return (
    <ExamplePage>
      <SivoButton isDisabled={isGenerating} onClick={() => setLength(0)}>
        Write it again
      </SivoButton>
      <MessageView
        isGenerating={isGenerating}
        message={anAnswer([aText(written.slice(0, length))])}
      />
    </ExamplePage>
  )
}

/**
 * These pieces stand outside of a message and of `ExamplePage`, so they are drawn without its
 * account. `ExternalLinkDialogContent` needs its label here, since it draws nothing without one.
 */
function SmallPieces() {
  const [comment, setComment] = useState("The second step is missing.")
  // Each name becomes the id of its step too, so no name may occur twice.
  const tools = ["web_search", "read_file", "code_interpreter", "something_else"]
  return (
    <div className="flex max-w-measure flex-col gap-4">
      <MessageFeaturePart
        part={{ chunks: [{ workflowName: "Weekly numbers", workflowVersionId: "1" }] }}
      />
      <ActionMessagePart part={{ actionId: "shorter" }} />
      <ActionMessagePart part={{ actionId: "unknown" }} />
      <ToolCallIcons
        steps={tools.map((name) => ({ id: name, type: "toolCall", name, isDone: true }))}
      />
      <ReasoningItemHeader header="Comparing the prices" rightOfHeader={<span>12s</span>} />
      <TypewriterText text="Two of them changed their prices in April" />
      <ParametersDisplay parameters={{ query: "milk price in April" }} />
      <ReactionCommentField
        field={{ value: comment, onChange: ({ target }) => setComment(target.value) }}
        label="Comment"
        placeholder="What was wrong?"
      />
      <ExternalLinkDialogContent
        trustDomainLabel="Always open links to tern.example"
        onTrustDomainChange={() => {}}
      />
      <InlineUserInputContainer>Which room is it?</InlineUserInputContainer>
    </div>
  )
}

export default {
  title: "Messages",
  examples: {
    Conversation,
    "Every part": EveryPart,
    Sources,
    "Being written": BeingWritten,
    "Small pieces": SmallPieces
  }
}
