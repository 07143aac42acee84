/*
 * Draws answers at work, waiting for the user, and ended well or badly. Each example turns a table
 * of chunks or statuses into one `MessageView` per entry. The name of the entry is both the React
 * key and the message id, so names within a table must differ. Only `Running` marks its messages
 * as generating.
 */
import type { ContentChunk, GenerationStatus } from "#shared/records/chat/index.ts"
import { TalkHostContext, type TalkHost } from "../../host/index.ts"
import { anAnswer, aText, aToolCall, MessageView } from "./aMessageView.tsx"
import { question, search } from "./exampleChunks.ts"
import { ExamplePage } from "./ExamplePage.tsx"

/**
 * Without an `endTime` the thought is still going on, as under "Thinking", where the text breaks
 * off too.
 */
const thought = (text: string, endTime?: number): ContentChunk => ({
  type: "text",
  text,
  _context: { type: "reasoning", startTime: 0, endTime }
})

/**
 * Spread over a finished call, these explicit `undefined` values wipe out its `success: true` and
 * `endTime: 1000`. If the keys were left out, both would stay.
 */
const running = { isDone: false, success: undefined, endTime: undefined }

/**
 * The seven copies of `search` get the ids `call 0` to `call 6`, since they would otherwise share
 * the id of the original.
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

function Running() {
  return (
    <ExamplePage>
      {Object.entries(atWork).map(([name, chunks]) => (
        <MessageView key={name} isGenerating message={anAnswer(chunks, { id: name })} />
      ))}
    </ExamplePage>
  )
}

const post = aToolCall({
  ...running,
  name: "tern_post_message",
  confirmationStatus: "pending",
  integration: { id: "tern", name: "tern", displayName: "Tern" }
})

/**
 * The callbacks are kept open by a pending `result`, the tool call by its `confirmationStatus`.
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

// Cards that are answered within a message ask for its conversation.
const host = { messages: [], isGenerating: false, conversation: {} } as unknown as TalkHost

function Waiting() {
  return (
    <ExamplePage>
      <TalkHostContext value={host}>
        {Object.entries(waitingFor).map(([name, chunks]) => (
          <MessageView key={name} message={anAnswer(chunks, { id: name })} />
        ))}
      </TalkHostContext>
    </ExamplePage>
  )
}

const statuses: readonly GenerationStatus[] = ["success", "canceled", "error", "in-progress"]

const troubles: readonly ContentChunk[] = [
  aToolCall({ id: "failed", success: false }),
  aToolCall({ id: "denied", name: "send_mail", confirmationStatus: "denied" }),
  aToolCall({ id: "stopped", name: "code_interpreter", isDone: false, isInterrupted: true })
]

/**
 * All four messages have the same chunks, so apart from the id they differ only by
 * `generationStatus`. The text stops in the middle of a sentence, as it would when an answer is
 * cut off.
 */
function Ended() {
  return (
    <ExamplePage>
      {statuses.map((generationStatus) => (
        <MessageView
          key={generationStatus}
          message={anAnswer([...troubles, aText("The first entry is fine. The second one needs")], {
            id: generationStatus,
            generationStatus
          })}
        />
      ))}
    </ExamplePage>
  )
}

export default {
  title: "States of messages",
  examples: { Running, Waiting, Ended }
}
