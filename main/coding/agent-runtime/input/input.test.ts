/*
 * Follows messages from the parts a user writes to the blocks the agent gets, then through the
 * queue and back to what pages show. The first tests look at the blocks alone. The later ones
 * build a queue entry with the real writer and read it with the real reader, so a change to the
 * stored form must be made on both sides.
 */
import { expect, it } from "vitest"
import { queueItemFromAppServer } from "./queueItemFromAppServer.ts"
import type { TurnAttachment, TurnContentPart } from "./TurnContent.ts"
import { turnInputToAppServer } from "./turnInputToAppServer.ts"
import { turnQueueEntriesToAppServer } from "./turnQueueEntriesToAppServer.ts"

const text = (words: string): TurnContentPart => ({ type: "text", text: words })
const git: TurnContentPart = { type: "plugin_mention", name: "git-helper", displayName: "Git" }
/**
 * The id and the path derive from the name, and the owning message is "m1", so that expected
 * values can be written by hand.
 */
const aFile = (name: string, mimeType: string): TurnAttachment => ({
  type: "attachment",
  fileId: `id of ${name}`,
  name,
  mimeType,
  size: 12,
  path: `/files/${name}`,
  attachmentMessageIdempotencyKey: "m1"
})
/**
 * The passage holds "<", "&" and quotes to exercise the escaping, and the label is empty so that
 * no label attribute may appear.
 */
const remark: TurnContentPart = {
  type: "annotation",
  comment: "Shorter",
  label: "",
  target: {
    sessionId: "s1",
    messageId: "a1",
    anchor: { textBefore: "if ", selectedText: 'a < b && "c"', textAfter: "" }
  }
}
const plan = aFile("the plan.pdf", "application/pdf")

it.each<{ when: string; content: TurnContentPart[]; input: unknown }>([
  {
    when: "a mention joins the words around it",
    content: [text("Ask"), git, text(", then stop")],
    input: [text("Ask @Git, then stop")]
  },
  {
    when: "texts that no mention parts stay apart",
    content: [text("a"), text("b"), git, git],
    input: [text("a"), text("b @Git @Git")]
  },
  {
    when: "a picture is looked at, under the type that models know",
    content: [aFile("a.png", ""), aFile("b.jpg", "image/jpg")],
    input: ["a.png", "b.jpg"].map((name, index) => ({
      type: "image",
      attachment: {
        source: { kind: "file", path: `/files/${name}` },
        alias: name,
        mimeType: ["image/png", "image/jpeg"][index]
      }
    }))
  },
  {
    when: "any other file is linked, and a note says where it is",
    content: [plan],
    input: [
      {
        type: "resource",
        resource: {
          kind: "link",
          uri: "file:///files/the%20plan.pdf",
          name: "the plan.pdf",
          mediaType: "application/pdf",
          size: 12
        }
      },
      text("The attached file is at /files/the plan.pdf")
    ]
  }
])("$when", ({ content, input }) => {
  // Only the model's blocks are compared here. The display content that comes with mentions and
  // files is covered by the queue test below.
  expect(turnInputToAppServer(content).input).toEqual(input)
})

it("puts all remarks before the message, their passages quoted", () => {
  // Has no target, so it adds a line to the numbered list but no passage.
  const alone: TurnContentPart = { type: "annotation", comment: "And test it" }
  const { input } = turnInputToAppServer([text("Go on"), remark, alone])
  expect(input).toEqual([
    {
      type: "resource",
      resource: {
        kind: "text",
        uri: "oska://annotations",
        mediaType: "text/plain",
        text: expect.any(String)
      }
    },
    text("Go on")
  ])
  const [first] = input
  // If the first block is not a text resource, this is false and the comparison below fails on the
  // word "false".
  const said = first?.type === "resource" && first.resource.kind === "text" && first.resource.text
  // Splitting at blank lines gives the blocks back. The first, with the long instructions, is
  // skipped, and the empty string at the end comes from the closing blank line.
  expect(String(said).split("\n\n").slice(1)).toEqual([
    "<anchored_annotations>",
    `<anchored_annotation index="1" target_type="session_message">
  <session_message type="matching_data" session_id="s1" message_id="a1" />
  <text_before type="matching_data">if </text_before>
  <selected_text type="matching_data">a &lt; b &amp;&amp; &quot;c&quot;</selected_text>
  <text_after type="matching_data"></text_after>
</anchored_annotation>`,
    "</anchored_annotations></annotation_context>",
    "1. Shorter\n2. And test it",
    ""
  ])
})

it("gives a queued message back as it was written", () => {
  const content = [text("See"), git, remark, plan]
  // The message id is given as "m1", the same as the file's owner, and comes back both as the
  // client's id and as the ownership key.
  const item = {
    id: "q1",
    entries: turnQueueEntriesToAppServer(turnInputToAppServer(content), "m1")
  }
  // The JSON round trip leaves only what survives as plain data. The file returns as a reference
  // by id without its path, and the note on where it lies is not shown, because the display
  // content wins over the blocks.
  expect(queueItemFromAppServer(JSON.parse(JSON.stringify(item)))).toEqual({
    queueItemId: "q1",
    clientMessageId: "m1",
    content: [
      text("See"),
      git,
      remark,
      {
        type: "resource_id",
        subType: "attachment",
        id: "id of the plan.pdf",
        name: "the plan.pdf",
        display: { name: "the plan.pdf", mimeType: "application/pdf", size: 12 }
      }
    ],
    attachmentMessageIdempotencyKey: "m1"
  })
})

it("shows a queued message that another program has written", () => {
  // Only the blocks are taken over. With empty annotations and no entry id, the reader has to fall
  // back on the blocks and can name neither the client's message nor an owner.
  const { content } = turnQueueEntriesToAppServer(
    turnInputToAppServer([text("Look"), aFile("a.png", "image/png")]),
    "m1"
  )[0]
  const answer = { role: "assistant" as const, content: [], annotations: {} }
  // The answer stands last on purpose: the last entry of the user must be chosen, not simply the
  // last one.
  const entries = [{ role: "user" as const, content, annotations: {} }, answer]
  expect(queueItemFromAppServer({ id: "q1", entries })).toEqual({
    queueItemId: "q1",
    clientMessageId: null,
    content: [text("Look"), { type: "resource_link", uri: "file:///files/a.png" }]
  })
  expect(() => queueItemFromAppServer({ id: "q2", entries: [] })).toThrow(
    "Queued turn q2 has no input entry"
  )
})
