/*
 * Checks the functions that work out which messages and document versions belong to the shown
 * conversation. They take plain lists and touch no stored state, so the tests need no cache or
 * service: fixtures go in, and the result is compared whole or by its version numbers.
 */
import { describe, expect, it } from "vitest"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type { ChatMessage, MessageKey } from "#shared/records/chat/index.ts"
import { aMessage, someTurns } from "../../../../shared/records/chat/fixtures/aMessage.ts"
import { addActiveMessage } from "./addActiveMessage.ts"
import { getMessageBranchContext, getMessageBranchContextAfterSelection } from "./branchContext.ts"
import { reorderCanvasItems, type CanvasScope } from "./canvasBranch.ts"

describe("a message's place in its branch", () => {
  const messages = someTurns(3)

  // Three turns make six messages. Question 1 stands at index 2, so 6 - 2 - 1 = 3 messages follow
  // it, and the last turn, 2, is one turn on. An id that is not in the branch gives null.
  it.each([
    { id: "question 1", place: { messagesAfter: 3, turnsAfter: 1 } },
    { id: "answer 2", place: { messagesAfter: 0, turnsAfter: 0 } },
    { id: "unknown", place: null }
  ])("is counted from the end: $id", ({ id, place }) => {
    expect(getMessageBranchContext(messages, { id, version: 1 })).toEqual(place)
  })

  it("is told for a version before it is shown", () => {
    // Version 2 of question 1 is still inactive here. Selecting it turns version 1 off, and the
    // messages that followed version 1 leave the branch with it, so nothing comes after the
    // selected one.
    const other = aMessage({ ...messages[2], version: 2, status: "inactive" })
    const place = getMessageBranchContextAfterSelection([...messages, other], other)
    expect(place).toEqual({ messagesAfter: 0, turnsAfter: 0 })
  })
})

it("shows an added version in the place of the others", () => {
  const versions = [
    aMessage({ version: 1, versionCount: 2, nextVersion: 2, status: "inactive" }),
    aMessage({ version: 2, versionCount: 2, prevVersion: 1 })
  ]
  const added = aMessage({ version: 3, versionCount: 3, prevVersion: 2 })
  // Version 1 keeps its link to 2; version 2 had none and now points to 3. Both counts go from 2
  // to 3, and the cursor is carried over.
  expect(addActiveMessage({ items: versions, nextCursor: 4 }, added)).toEqual({
    items: [
      { ...versions[0], versionCount: 3 },
      { ...versions[1], versionCount: 3, nextVersion: 3, status: "inactive" },
      added
    ],
    nextCursor: 4
  })
})

describe("documents", () => {
  const [question, answer] = someTurns(1) as [ChatMessage, ChatMessage]
  const ofAnswer = { messageId: answer.id, messageVersion: 1 }
  const ofUnloaded = { messageId: "older answer", messageVersion: 1 }
  const shown = (canvas: CanvasRecord[], scope?: CanvasScope, offBranch?: MessageKey[]) =>
    reorderCanvasItems(canvas, [question, answer], scope, offBranch).map(({ version }) => version)

  it("come in their versions' order, each with its neighbours", () => {
    // The list holds versions 7, 5 and 6 with orders 2, 0 and 1, so the expected 5, 6, 7 comes
    // from sorting by order.
    const canvas = [
      aCanvas({ ...ofAnswer, version: 7, order: 2 }),
      aCanvas({ ...ofAnswer, version: 5, order: 0 }),
      aCanvas({ ...ofAnswer, version: 6, order: 1 })
    ]
    expect(reorderCanvasItems(canvas, [question, answer])).toEqual([
      { ...canvas[1], versionCount: 3, versionIndex: 1, prevVersion: null, nextVersion: 6 },
      { ...canvas[2], versionCount: 3, versionIndex: 2, prevVersion: 5, nextVersion: 7 },
      { ...canvas[0], versionCount: 3, versionIndex: 3, prevVersion: 6, nextVersion: null }
    ])
  })

  it("follow the messages that are shown", () => {
    expect(shown([aCanvas(ofAnswer)])).toEqual([1])
    expect(shown([aCanvas({ ...ofAnswer, status: "temporary" })])).toEqual([])
    expect(shown([aCanvas(ofUnloaded)])).toEqual([])
    // A user's version passes without a look at its message.
    expect(shown([aCanvas({ ...ofUnloaded, role: "user" })])).toEqual([1])
  })

  it("of messages that are not loaded are shown unless the service says otherwise", () => {
    expect(shown([aCanvas(ofUnloaded)], "newest")).toEqual([1])
    expect(shown([aCanvas(ofUnloaded)], "newest", [{ id: "older answer", version: 1 }])).toEqual([])
  })

  it("leave out a user's version that was made from another one", () => {
    const canvas = [
      aCanvas({ ...ofAnswer, version: 1, order: 0 }),
      aCanvas({ role: "user", version: 2, order: 1, parentId: "document", parentVersion: 1 }),
      aCanvas({ role: "user", version: 3, order: 2, parentId: "document", parentVersion: 1 })
    ]
    // Version 3 names version 1 as its parent, but the last one taken by then is version 2, so it
    // is left out.
    expect(shown(canvas)).toEqual([1, 2])
  })
})

const aCanvas = (fields: Partial<CanvasRecord>): CanvasRecord => ({
  id: "document",
  version: 1,
  status: "active",
  role: "assistant",
  identifier: "document",
  type: "text/markdown",
  turn: 0,
  content: "",
  files: null,
  options: null,
  readonly: false,
  title: null,
  createdAt: new Date(0),
  contentUpdatedAt: new Date(0),
  chatId: "chat",
  parentId: null,
  parentVersion: null,
  messageId: null,
  messageVersion: null,
  order: 0,
  prevVersion: null,
  nextVersion: null,
  versionCount: 1,
  versionIndex: 1,
  ...fields
})
