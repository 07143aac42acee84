/*
 * Draws made-up conversations with the chat's message components, so that each state of an answer
 * can be looked at without a chat running. The constants hold lists of chunks; `anAnswer` and
 * `aQuestion` turn these into messages, and `MessageView` draws them. Seven of the eight examples
 * stand in `Page`, which sets up the account and the answers that they need; `SmallPieces` draws
 * single components without it. Some chunks are shared between examples by spreading, so a change
 * to one of them shows in several places.
 */
import { useEffect, useState, type ReactNode } from "react"
import {
  serializeCustomElementPayloadToMarkdownTag,
  type ChunkOf,
  type ContentChunk,
  type GenerationStatus,
  type MessageReference
} from "#shared/chat/index.ts"
import { answerForExamples } from "../../../account/examples/answerForExamples.ts"
import { ExampleAccount } from "../../../account/examples/ExampleAccount.tsx"
import { SivoButton } from "../../../design-system/index.ts"
import { ExternalLinkDialogContent } from "../external-links/ExternalLinkDialogContent.tsx"
import { InlineUserInputContainer } from "../inline-actions/InlineUserInputContainer.tsx"
import { MessageFeaturePart } from "../inline-actions/MessageFeaturePart.tsx"
import { ReactionCommentField } from "../reactions/ReactionCommentField.tsx"
import { ReasoningItemHeader } from "../reasoning/ReasoningItemHeader.tsx"
import { TypewriterText } from "../reasoning/TypewriterText.tsx"
import { ParametersDisplay } from "../tool-calls/ParametersDisplay.tsx"
import { ToolCallIcons } from "../tool-calls/ToolCallIcons.tsx"
import { anAnswer, aQuestion, aText, aToolCall, MessageView } from "./aMessageView.tsx"
import { coldRoomAnswer, coldRoomQuestion } from "./coldRoom.ts"

/**
 * The container is named `page` because styles inside ask for its width by that name, such as the
 * sent time in UserMessage.tsx, which shows from 900px on.
 */
function Page({ children }: { readonly children: ReactNode }) {
  // The function is passed as the initial value, so React calls it during the first render, before
  // the children are rendered. In an effect it would run after them, too late for what they ask
  // for at once. Its result is not used.
  useState(answerForExamples)
  return (
    <ExampleAccount>
      <div className="@container/page w-full">{children}</div>
    </ExampleAccount>
  )
}

function Conversation() {
  return (
    <Page>
      <MessageView message={coldRoomQuestion} isLastMessage={false} />
      <MessageView message={coldRoomAnswer} />
    </Page>
  )
}

/**
 * Without an `endTime` the thought has begun and not ended, as in "Thinking"; the one in "Using a
 * tool" ended at 900.
 */
const thought = (text: string, endTime?: number): ContentChunk => ({
  type: "text",
  text,
  _context: { type: "reasoning", startTime: 0, endTime }
})

/**
 * One call that many examples share. Where it stands more than once in a message, each copy needs
 * an `id` of its own, as "Many steps" does with `call 0` to `call 6`.
 */
const search = aToolCall({ publicArguments: { query: "milk price" } })
/**
 * Spread after a call, this makes it one that still runs. The two undefined values are written out
 * because a spread then overwrites what the call holds there; left out, the old values would stay.
 */
const running = { isDone: false, success: undefined, endTime: undefined }

/**
 * Each key names a stage and becomes the id of its message in `Running`. The thought under
 * "Thinking" breaks off in the middle of a sentence, as a text does while it still arrives.
 */
const atWork: Readonly<Record<string, readonly ContentChunk[]>> = {
  "Nothing yet": [],
  Thinking: [thought("They want a number of hours. It depends on how fast the room warms. The")],
  "Using a tool": [thought("I need the price of April.", 900), { ...search, ...running }],
  "Many steps": [
    ...Array.from({ length: 7 }, (_, index) => ({ ...search, id: `call ${index}` })),
    aText("Two of them changed their prices in April."),
    aToolCall({ ...running, id: "last", name: "code_interpreter" })
  ],
  "Writing a document": [
    search,
    { type: "draft_canva", draftId: "draft", content: "# Low", title: "Label for Low Tide" }
  ]
}

/**
 * Each message gets `isGenerating`, so all stages can be seen at work side by side. The id taken
 * from the name keeps the messages apart.
 */
function Running() {
  return (
    <Page>
      {Object.entries(atWork).map(([name, chunks]) => (
        <MessageView key={name} isGenerating message={anAnswer(chunks, { id: name })} />
      ))}
    </Page>
  )
}

/**
 * Has no result yet: `waitingFor` adds a pending one and `everything` a submitted one. The `as
 * const` marks keep the two names as literal types, so that the spread copies still fit the
 * chunk's type, while `satisfies` checks the fields that are here.
 */
const question = {
  type: "task_callback" as const,
  callbackId: "question",
  callbackName: "ask_user_question" as const,
  input: { questions: [{ question: "Which room is it?" }, { question: "Since when?" }] }
} satisfies Partial<ChunkOf<"task_callback">>

/**
 * A call that has not run, because its confirmation is still pending.
 */
const post = aToolCall({
  ...running,
  name: "tern_post_message",
  confirmationStatus: "pending",
  integration: { id: "tern", name: "tern", displayName: "Tern" }
})

/**
 * In each list the last chunk is the one that waits for the user, through a pending confirmation
 * or a pending result. What stands before it is already done.
 */
const waitingFor: Readonly<Record<string, readonly ContentChunk[]>> = {
  "A confirmation": [search, aText("I'd tell the others."), post],
  "An answer": [search, { ...question, result: { status: "pending" } }],
  "A connector": [
    search,
    {
      type: "task_callback",
      callbackId: "connector",
      callbackName: "ask_enable_connector",
      input: {},
      result: { status: "pending" }
    }
  ]
}

/**
 * Unlike `Running`, this passes no `isGenerating`: the answer rests until the user acts.
 */
function Waiting() {
  return (
    <Page>
      {Object.entries(waitingFor).map(([name, chunks]) => (
        <MessageView key={name} message={anAnswer(chunks, { id: name })} />
      ))}
    </Page>
  )
}

/**
 * With "in-progress", `Ended` also shows an answer whose status says that it goes on while
 * `isGenerating` is not passed.
 */
const statuses: readonly GenerationStatus[] = ["success", "canceled", "error", "in-progress"]

/**
 * Three ways in which a call can come to nothing: it failed, the user denied it, or it was
 * interrupted before it was done. They stand in one message, hence the separate ids.
 */
const troubles: readonly ContentChunk[] = [
  aToolCall({ id: "failed", success: false }),
  aToolCall({ id: "denied", name: "send_mail", confirmationStatus: "denied" }),
  aToolCall({ id: "stopped", name: "code_interpreter", isDone: false, isInterrupted: true })
]

/**
 * The chunks are the same for each status, so any difference between the four messages comes from
 * `generationStatus` alone. The text stops in the middle of a sentence to show an answer that was
 * cut off.
 */
function Ended() {
  return (
    <Page>
      {statuses.map((generationStatus) => (
        <MessageView
          key={generationStatus}
          message={anAnswer([...troubles, aText("The first entry is fine. The second one needs")], {
            id: generationStatus,
            generationStatus
          })}
        />
      ))}
    </Page>
  )
}

/**
 * Custom elements travel inside the text as markdown tags, not as chunks of their own. The blank
 * lines on both sides keep the tag a separate block even if the texts around it are joined to it.
 */
const element = (type: string, attributes: Readonly<Record<string, unknown>>) =>
  aText(`\n\n${serializeCustomElementPayloadToMarkdownTag({ type, attributes })}\n\n`)

/**
 * The submitted answers stand in the order of the two questions in `question`. The elements name
 * their sources by id as strings, "1" and "2", which must be among the references that `EveryPart`
 * passes. The generated image has no address, so it shows the card and not a picture.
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
  { type: "file_url", fileName: "plan.pdf" },
  { type: "file_url", fileName: "shelves.png", mimeType: "image/png" },
  { type: "generated_image", title: "Your ripening room" },
  { type: "plugin_change_proposal", chunkId: "1", proposalId: "1", pluginName: "Cheese log" },
  { type: "skill_change_proposal", chunkId: "2", proposalId: "2", state: "validated" },
  element("link-cards", { referenceIds: ["1"] }),
  element("image", { referenceId: "2" }),
  element("render_component", { component: { name: "Thermometer" } })
]

/**
 * A question with a chip, a quote and a file comes first, then the answer that holds `everything`.
 * Reference 1 belongs to the link cards and reference 2 to the image element; without them those
 * elements would have nothing to point to.
 */
function EveryPart() {
  return (
    <Page>
      <MessageView
        message={aQuestion({
          contentChunks: [
            { type: "inline_tag", value: "label", label: "Label writer", subType: "skill" },
            aText(" Write the label.\n\nIt may be short.")
          ],
          quotedContent: "Soft cheese from raw milk",
          files: [{ type: "image", name: "rind.png", url: "", inlineId: null }]
        })}
        isLastMessage={false}
      />
      <MessageView
        message={anAnswer(everything, {
          references: [
            { id: 1, title: "How to build a ripening room", source: "alpinedairies.example" },
            { id: 2, title: "Shelves of spruce" }
          ]
        })}
      />
    </Page>
  )
}

/**
 * Several ids make one chunk: `cite(3, 2)` is a single citation of two sources, in that order.
 */
const cite = (...referenceIds: number[]): ContentChunk => ({ type: "reference", referenceIds })

/**
 * Width and height of the gallery's pictures: wide, tall, square and very wide, to show how it
 * copes with mixed proportions. `as const` keeps each entry a pair.
 */
const sizes = [
  [1600, 900],
  [700, 1200],
  [1200, 1200],
  [2400, 700],
  [900, 900]
] as const

/**
 * The first three differ in what they carry: an address that is no web link, no address at all,
 * and a web link with a snippet. The pictures get the ids from 4 on, so five sizes give 4 to 8.
 * The gallery in `Sources` lists just these, and a further size needs its id added there.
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

/**
 * The first message cites its references in the text, in cards and in pictures. The second one
 * cites nothing: its source is only in the result of the tool call.
 */
function Sources() {
  const found = { sources: [{ title: "Dairy futures", url: "https://dairyexchange.example/18" }] }
  return (
    <Page>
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
    </Page>
  )
}

/**
 * Chunks that are not text count as empty strings, so joining leaves just the prose of the answer.
 * An answer without chunks gives "", and `BeingWritten` then has nothing to write.
 */
const text = coldRoomAnswer.contentChunks?.map((chunk) => (chunk.type === "text" ? chunk.text : ""))
const written = text?.join("") ?? ""

/**
 * Begins with the whole text, at rest. The button sets the length to 0, which makes `isGenerating`
 * true and starts the effect; until the text is complete the button stays disabled, so two runs
 * cannot overlap.
 */
function BeingWritten() {
  const [length, setLength] = useState(written.length)
  const isGenerating = length < written.length
  // Each run sets one timer, and the new length starts the next run, so 12 characters come about
  // every 30 ms. A text of 30 characters goes 0, 12, 24, 36 and stops there; `slice` accepts an
  // end beyond the text. The cleanup drops a waiting timer when the example is left.
  useEffect(() => {
    if (!isGenerating) return undefined
    const timer = setTimeout(() => setLength(length + 12), 30)
    return () => clearTimeout(timer)
  }, [length, isGenerating])
  return (
    <Page>
      <SivoButton isDisabled={isGenerating} onClick={() => setLength(0)}>
        Write it again
      </SivoButton>
      <MessageView
        isGenerating={isGenerating}
        message={anAnswer([aText(written.slice(0, length))])}
      />
    </Page>
  )
}

/**
 * Components that can be drawn without a message around them. The comment is held in state so that
 * the field can really be typed in.
 */
function SmallPieces() {
  const [comment, setComment] = useState("The second step is missing.")
  // The names also serve as the ids of the steps, so each may stand here only once.
  const tools = ["web_search", "read_file", "code_interpreter", "something_else"]
  return (
    <div className="flex max-w-measure flex-col gap-4">
      <MessageFeaturePart
        part={{ chunks: [{ workflowName: "Weekly numbers", workflowVersionId: "1" }] }}
      />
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

/**
 * The keys are the names under which the examples are listed; those with a space need quotes.
 */
export default {
  title: "Messages",
  examples: {
    Conversation,
    Running,
    Waiting,
    Ended,
    "Every part": EveryPart,
    Sources,
    "Being written": BeingWritten,
    "Small pieces": SmallPieces
  }
}
