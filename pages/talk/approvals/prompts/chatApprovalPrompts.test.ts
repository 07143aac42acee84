/*
 * Checks how prompts are matched to the messages of a chat, along with the naming of changes and
 * the tracking of answers. Small builders make message chunks, and three shared prompts cover the
 * cases that matter: one filed under the chat, one filed under a draft and one of another chat. A
 * prompt is tied to a message by its toolCallId, which has to equal the id of a tool call there.
 */
import { expect, it } from "vitest"
import { toApprovalEnd } from "#shared/desktop/computer-access/approvalEnds.ts"
import { aMessage } from "#shared/records/chat/fixtures/aMessage.ts"
import type { ChatMessage, ContentChunk } from "#shared/records/chat/index.ts"
import { describeTrackedPrompt } from "../approvalPromptTracking.ts"
import { aChange, aRead } from "../examples/prompts.ts"
import { toChangeKey } from "../words/toChangeKey.ts"
import {
  findChatApprovalPrompts,
  findDeadApprovalPrompts,
  hasPromptlessDesktopApproval,
  listAnsweredApprovalCallbacks
} from "./chatApprovalPrompts.ts"

/**
 * The parent key is left out unless given, so a plain call counts as made by the message itself.
 */
const call = (id: string, parent?: string): ContentChunk => ({
  type: "tool_call",
  id,
  name: "bash",
  isDone: true,
  ...(parent !== undefined && { parent })
})
/**
 * The callbackId is derived from the call, which lets the expectations below tell callbacks apart.
 */
const waitFor = (toolCallId: string): ContentChunk => ({
  type: "task_callback",
  callbackId: `waits for ${toolCallId}`,
  callbackName: "await_desktop_approval",
  input: { toolCallId },
  result: { status: "pending" }
})
/**
 * Also pending, but not an approval: it makes a message wait without keeping any prompt alive.
 */
const question: ContentChunk = {
  type: "task_callback",
  callbackId: "question",
  callbackName: "ask_user_question",
  input: {},
  result: { status: "pending" }
}
const anAnswer = (
  contentChunks: ContentChunk[],
  generationStatus: ChatMessage["generationStatus"] = "success"
) => aMessage({ role: "assistant", contentChunks, generationStatus })

const own = aChange({}, { promptId: "own", toolCallId: "sort" })
/**
 * Filed under a draft key, so only its call can tie it to the chat. It is the one prompt here that
 * has been answered.
 */
const ofDraft = aChange(
  {},
  { promptId: "draft", toolCallId: "read", chat: { draftKey: "new" }, answeredAt: 7 }
)
/**
 * Shares the call "sort" with the first prompt but belongs to another chat, so no case may return
 * it.
 */
const strange = aChange({}, { promptId: "strange", toolCallId: "sort", chat: { chatId: "other" } })
const prompts = [own, ofDraft, strange]
const namesOf = (found: readonly { readonly promptId: string }[]) =>
  found.map(({ promptId }) => promptId)

// Results follow the order of the prompts, not of the calls: "read" comes first in the first row,
// yet "own" leads. In the second row "sort" has a parent and is skipped.
it.each([
  { when: "both calls are in it", chunks: [call("read"), call("sort")], held: ["own", "draft"] },
  { when: "another call made them", chunks: [call("sort", "plan"), call("read")], held: ["draft"] },
  { when: "nothing was called", chunks: [], held: [] }
])("finds what a message asks: $when", ({ chunks, held }) => {
  const place = { prompts, chatId: "chat" }
  expect(namesOf(findChatApprovalPrompts({ ...place, message: anAnswer(chunks) }))).toEqual(held)
  const user = aMessage({ contentChunks: chunks })
  expect(findChatApprovalPrompts({ ...place, message: user })).toEqual([])
})

const calls = [call("sort"), call("read")]
// A finished answer that waits for nothing settles nothing, so its prompts stay. Once it is
// canceled, both go. While it waits for "sort", only "draft" goes, and the pending question saves
// nobody. In the fourth row "sort" belongs to an older message, which makes "own" dead although
// that message still waits for it; "draft" stays because no message has its call.
it.each([
  { when: "the answer has ended", messages: [anAnswer(calls)], dead: [] },
  {
    when: "it was canceled",
    messages: [anAnswer(calls, "canceled")],
    dead: ["own", "draft"]
  },
  {
    when: "it waits for one of them",
    messages: [anAnswer([...calls, waitFor("sort"), question])],
    dead: ["draft"]
  },
  {
    when: "the chat has gone on",
    messages: [anAnswer([call("sort"), waitFor("sort")]), anAnswer([], "in-progress")],
    dead: ["own"]
  },
  { when: "nobody knows the calls yet", messages: [anAnswer([])], dead: [] }
])("gives up prompts that nobody waits for: $when", ({ messages, dead }) => {
  expect(namesOf(findDeadApprovalPrompts({ prompts, chatId: "chat", messages }))).toEqual(dead)
})

// An empty list and null differ: empty means that no prompt is here, so the leave must come from
// elsewhere, while null means that nothing can be said yet.
it.each([
  { when: "it is shown here", known: prompts, toolCallId: "sort", isElsewhere: false },
  { when: "nobody here knows it", known: prompts, toolCallId: "build", isElsewhere: true },
  { when: "the page has no folders", known: [], toolCallId: "sort", isElsewhere: true },
  { when: "the desktop has not told yet", known: null, toolCallId: "sort", isElsewhere: false }
])("knows an answer that waits for another computer: $when", (row) => {
  const message = anAnswer([call(row.toolCallId), waitFor(row.toolCallId)])
  const place = { prompts: row.known, chatId: "chat" }
  expect(hasPromptlessDesktopApproval({ ...place, message })).toBe(row.isElsewhere)
  // The same wait does not count while the message is still being written.
  const writing = { ...message, generationStatus: "in-progress" as const }
  expect(hasPromptlessDesktopApproval({ ...place, message: writing })).toBe(false)
})

// Of the three awaited calls, "sort" has an unanswered prompt and "build" has none, so only "read"
// is listed.
it("lists what has been answered, in the order of the message", () => {
  const message = anAnswer([waitFor("read"), waitFor("sort"), waitFor("build")])
  expect(listAnsweredApprovalCallbacks(prompts, message)).toEqual([
    { callbackId: "waits for read", promptId: "draft", answeredAt: 7 }
  ])
})

// Inner files change the key of a deletion but not of a move, and a new name makes no difference
// to an edit.
it.each([
  { action: "delete", innerFileCount: 3, newName: null, key: "delete_with_files" },
  { action: "delete", innerFileCount: 0, newName: null, key: "delete" },
  { action: "move", innerFileCount: 3, newName: "b", key: "move_as" },
  { action: "rename", innerFileCount: 0, newName: "b", key: "rename_to" },
  { action: "rename", innerFileCount: 0, newName: null, key: "rename" },
  { action: "duplicate", innerFileCount: 0, newName: "b", key: "duplicate_as" },
  { action: "edit", innerFileCount: 0, newName: "b", key: "edit" }
] as const)("says $action as $key", ({ key, ...change }) => {
  expect(toChangeKey(change)).toBe(key)
})

// Words alter the end of a refusal only; with "allow_for_chat" they are ignored.
it("tells how a question ended, and that reading always meets protected files", () => {
  expect(toApprovalEnd({ optionId: "reject", hasWords: true })).toBe("refused_with_words")
  expect(toApprovalEnd({ optionId: "allow_for_chat", hasWords: true })).toBe("allowed_for_chat")
  expect(describeTrackedPrompt(aRead())).toMatchObject({
    prompt_kind: "read",
    has_protected_files: true,
    is_allow_for_chat_offered: false
  })
})
