/*
 * Pins down how bot records are checked and read: run ids, names, document paths, inbox items and
 * user messages. Several cases compare exact messages, so rewording one in the code breaks them
 * here. The inbox case sets the module-wide sink of `readEach.ts` and doesn't put the old one
 * back.
 */
import { expect, it, vi } from "vitest"
import { z } from "zod"
import { parseWorkflowExecutionId, toWorkflowExecutionId } from "./botIds.ts"
import { botIdSchema } from "./botIdSchema.ts"
import { isDocumentsPath } from "./documentPaths.ts"
import { readInbox } from "./InboxItem.ts"
import { reportSkewTo } from "./readEach.ts"
import { maxCharacters, refuseNameProblem } from "./texts.ts"
import {
  MAX_INLINE_TEXT_BYTES,
  MAX_USER_MESSAGE_FILE_BYTES,
  userMessageFields,
  withUserMessageRules
} from "./userMessages.ts"
import { writeNotes } from "./writeNotes.ts"

it("reads whose bot a run is, and nothing else", () => {
  const run = { userId: "nora", workspaceId: "w1", botId: "market-watcher" }
  expect(parseWorkflowExecutionId(toWorkflowExecutionId(run))).toEqual(run)
  const elsewhere = { ...run, workspaceId: null }
  expect(parseWorkflowExecutionId(toWorkflowExecutionId(elsewhere))).toEqual(elsewhere)
  // In order: four parts after the name, one part, an empty user, another name, an empty
  // workspace, a reserved word as the bot. `dadivud----b` splits into "dadivud", "" and "b", so
  // its count of parts is fine and the check for an empty user refuses it.
  for (const id of [
    "dadivud--u--b--c--d",
    "dadivud--b",
    "dadivud----b",
    "other--u--b",
    "dadivud--u----b",
    "dadivud--u--projects"
  ]) {
    expect(parseWorkflowExecutionId(id), id).toBeNull()
  }
  // Such an id would come apart at its double hyphen, and "a" would be read as the workspace.
  expect(botIdSchema.safeParse("a--b").success).toBe(false)
})

it("says what is wrong with a name, and counts characters as people do", () => {
  const name = z.string().check(({ value, issues }) => refuseNameProblem(value, issues))
  const problems = (value: string) =>
    name.safeParse(value).error?.issues.map(({ message }) => message)
  expect(problems("Åse 🐟")).toBeUndefined()
  // Both problems are told, in this order: the first doesn't end the check.
  expect(problems("#\u202ebob")).toEqual([
    "a name can't hold a control, format (bidi, zero-width) or line-separator character",
    "a name can't start with #"
  ])
  const short = maxCharacters(2, (count) => `${count} are too many`)
  // Two fish are four UTF-16 units, over the limit of 2, so `isWithin` has to count code points.
  expect(short.safeParse("🐟🐟").success).toBe(true)
  expect(short.safeParse("🐟🐟🐟").error?.issues[0]?.message).toBe("3 are too many")
})

// A colon is refused in the first segment only, where it could be a drive. The last path is one
// character over the limit.
it.each([
  ["reports/march.md", true],
  ["reports/9:30.md", true],
  ["/etc/passwd", false],
  ["~/x", false],
  ["a\\b", false],
  ["c:/x", false],
  ["a//b", false],
  ["a/", false],
  ["a/../b", false],
  [".hidden", false],
  ["a".repeat(1025), false]
])("knows whether %j names a document", (path, isOne) => {
  expect(isDocumentsPath(path)).toBe(isOne)
})

it("keeps the good asks beside damaged and unknown ones, and reports no more than their kind", () => {
  const report = vi.fn()
  reportSkewTo(report)
  const item = { status: "open", createdAt: 1, kind: "notice", text: "Done" }
  const onDropped = vi.fn()
  const items = readInbox(
    [
      { ...item, inboxItemId: "1" },
      { ...item, inboxItemId: "2", kind: undefined, source: "connector", secret: "x" },
      { ...item, inboxItemId: "3", kind: "vote" },
      { ...item, inboxItemId: "4", text: undefined }
    ],
    onDropped
  )
  expect(items.map(({ inboxItemId, kind }) => [inboxItemId, kind])).toEqual([
    ["1", "notice"],
    ["3", "vote"]
  ])
  // `secret` and the ids must stay out of reports.
  expect(report.mock.calls).toEqual([
    [{ value: { kind: undefined, source: "connector" } }],
    [{ value: { kind: "notice" } }]
  ])
  // One call takes all dropped items together, and here they keep their ids.
  expect(onDropped).toHaveBeenCalledExactlyOnceWith([
    { inboxItemId: "2", kind: undefined },
    { inboxItemId: "4", kind: "notice" }
  ])
})

const file = (uri: string, size: number) => ({ uri, size, name: uri, mimeType: "text/plain" })

it("takes a message by its rules, and says which one it breaks", () => {
  const schema = withUserMessageRules(z.object(userMessageFields))
  const note = { path: "a.md", passage: 'a\n- document "b.md"' }
  const problem = (message: object) => {
    // The empty text makes each message depend on its files or notes; only the first issue counts.
    const [issue] = schema.safeParse({ text: "", ...message }).error?.issues ?? []
    return issue && [issue.path.join("."), issue.message]
  }
  expect(problem({ notes: [note] })).toBeUndefined()
  expect(problem({ content: [file("a", MAX_USER_MESSAGE_FILE_BYTES)] })).toBeUndefined()
  expect(problem({})).toEqual(["", "A user message needs text, a file or a note."])
  // "é" takes two bytes in UTF-8, so the passage alone fills all 65,536, and the note's head and
  // quote mark exceed the limit.
  expect(problem({ notes: [{ ...note, passage: "é".repeat(MAX_INLINE_TEXT_BYTES / 2) }] })).toEqual(
    ["notes", "A message's notes hold at most 64 KB together: send fewer notes, or shorter ones."]
  )
  expect(problem({ content: [file("a", 1), file("a", 1)] })?.[1]).toBe(
    "A user message links each file once."
  )
  // One byte above the total that passed before.
  expect(problem({ content: [file("a", MAX_USER_MESSAGE_FILE_BYTES), file("b", 1)] })?.[1]).toBe(
    "A user message's files weigh at most 20 MB together."
  )
  // A passage can't pass for the head of another note.
  expect(writeNotes([note])).toBe('- document "a.md"\n  > a\n  > - document "b.md"')
})
