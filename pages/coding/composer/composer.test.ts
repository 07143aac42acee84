/*
 * Pins down the rules by which the composer reads commands, previews and merges messages, follows
 * steers and stops, and picks a host, model and effort. Plain objects go in and returned values
 * are compared, so no page is rendered and no service is called. Small builders such as turn,
 * remark, aFile and model fill in the fields a case doesn't care about. Two of the tests depend on
 * call order: steers compare an earlier state with a later one, and the stopped turn is carried
 * from call to call in a ref.
 */
import { expect, it } from "vitest"
import type { UserContentInput } from "#shared/service/code/content.ts"
import {
  resolveOfferedHostKind,
  resolvePreferredHostKind,
  type HostPreference
} from "../projects/index.ts"
import { getCompactBlocker, parseCompactCommand } from "./compaction/compactCommand.ts"
import {
  getModelConfig,
  modelLabelsFromCatalogue,
  resolveSelectedReasoningEffort
} from "./model-controls/modelChoice.ts"
import { getQueuedMessagePreview } from "./queue/getQueuedMessagePreview.ts"
import { withFollowUp } from "./queue/withFollowUp.ts"
import { collectDoneSteers, collectPendingSteers } from "./steering/pendingSteers.ts"
import { updateStoppedTurn } from "./steering/updateStoppedTurn.ts"

const text = (content: string) => ({ type: "text" as const, content })

// A bare command gives {}, which differs from undefined, the answer for ordinary words. Spaces
// around the instructions go, while a line break within them stays: "/compact  keep\nthe plan "
// gives "keep\nthe plan". A longer word, words in front, or a second text run make it a message.
it.each([
  { written: [text("  /compact ")], command: {} },
  { written: [text("/compact  keep\nthe plan ")], command: { instructions: "keep\nthe plan" } },
  { written: [text("/compacted")], command: undefined },
  { written: [text("please /compact")], command: undefined },
  { written: [text("/compact"), text("more")], command: undefined }
])("reads $written as a command or as words", ({ written, command }) => {
  const data = { message: written, files: [], annotations: [] }
  expect(parseCompactCommand(data)).toEqual(command)
  // One annotation is enough to turn even the rows that are commands into a message.
  const annotations = [{ id: "n", comment: "this" }]
  expect(parseCompactCommand({ ...data, annotations })).toBeUndefined()
})

it("says the first thing that keeps a conversation from being summarised", () => {
  const ready = {
    isTurnRunning: false,
    isSessionReady: true,
    isEditingMessage: false,
    hasHistory: true,
    turnQueue: { paused: false, items: [] }
  }
  expect(getCompactBlocker(ready)).toBeNull()
  // Two reasons hold here, a running turn and no history. The running turn has to be named, so the
  // order of the checks counts.
  expect(getCompactBlocker({ ...ready, isTurnRunning: true, hasHistory: false })).toBe(
    "turn_running"
  )
  // A paused queue blocks even with no items in it.
  const paused = { ...ready, turnQueue: { paused: true, items: [] } }
  expect(getCompactBlocker(paused)).toBe("queued_messages")
})

const turn = (id: string, pendingSteerMessageIds: string[] = []) => ({
  id,
  queueItemId: null,
  pendingSteerMessageIds
})
it("tells how long steers have waited, and whether they were read", () => {
  const messages = [
    { id: "a", createdAt: new Date(1000).toISOString() },
    { id: "b", createdAt: new Date(9000).toISOString() },
    { id: "undated" }
  ]
  // The messages stay the same throughout; what changes between two calls is the turn.
  const collect = (activeTurn: ReturnType<typeof turn>) =>
    collectPendingSteers({ activeTurn, messages })
  const before = collect(turn("t", ["a", "b", "undated"]))
  // With 3000 as the present, "a" from 1000 has waited 2000. "b" from 9000 would come to -6000 and
  // is held at 0. "undated" has no time to count from and turns up in neither result.
  const done = (activeTurn: ReturnType<typeof turn>) =>
    collectDoneSteers(before, collect(activeTurn), 3000).map(
      ({ messageId, properties: { status, wait_ms } }) => [messageId, status, wait_ms]
    )
  // The turn is still "t" and "b" still waits in it, so "a" alone is done, and counts as read.
  expect(done(turn("t", ["b"]))).toEqual([["a", "read", 2000]])
  // With another turn id both steers are done, although "b" is still listed: their own turn ended
  // before they were read.
  expect(done(turn("next", ["b"]))).toEqual([
    ["a", "turn_ended", 2000],
    ["b", "turn_ended", 0]
  ])
})

it("keeps in mind which turn was stopped until the stop has arrived", () => {
  // Shared by the calls below, which therefore have to run in this order.
  const interruptPendingSessionRef = { current: null }
  const update = (id: string | null, isInterruptPending: boolean) =>
    updateStoppedTurn({
      sessionId: "s",
      activeTurn: id === null ? undefined : turn(id),
      isInterruptPending,
      interruptPendingSessionRef
    })?.id
  expect(update("one", false)).toBeUndefined()
  expect(update("one", true)).toBe("one")
  // A queued message has begun its own turn meanwhile.
  expect(update("two", true)).toBe("one")
  // Once nothing is pending the remembered turn is dropped. Without this step the next stop would
  // still name "one" instead of "two".
  expect(update("two", false)).toBeUndefined()
  expect(update("two", true)).toBe("two")
  // With no active turn there is nothing to mark as stopped, even while a stop is pending.
  expect(update(null, true)).toBeUndefined()
})

/**
 * The double space is there on purpose: the preview has to make "a passage" of it.
 */
const anchor = { textBefore: "", selectedText: "a  passage", textAfter: "" }
const remark = (comment: string): UserContentInput => ({
  type: "annotation",
  comment,
  target: { sessionId: "s", messageId: "m", anchor }
})
const file: UserContentInput = { type: "resource_id", subType: "attachment", id: "f" }
// Written text wins over a remark, even one that stands before it, and its white space shrinks to
// single spaces. Blank text and blank remarks are passed over. If a lone remark is empty, the
// passage it points at is shown, and the fallbacks serve for content without words.
it.each<{ content: UserContentInput[]; preview: string }>([
  { content: [remark("why?"), { type: "text", text: " two\n words " }], preview: "two words" },
  { content: [{ type: "text", text: " " }, remark(" "), remark("why?")], preview: "why?" },
  { content: [remark("")], preview: "a passage" },
  { content: [file], preview: "Files" },
  { content: [{ type: "resource_link", uri: "https://a/b" }], preview: "Links" }
])("shows a waiting message as $preview", ({ content, preview }) => {
  const fallbacks = { attachmentOnly: "Files", linkedContentOnly: "Links" }
  expect(getQueuedMessagePreview(content, fallbacks)).toBe(preview)
})

/**
 * The second argument is both name and uploaded reference, so two files can be the same upload
 * under different local ids.
 */
const aFile = (localAttachmentId: string, id: string) => ({
  is: "local-file" as const,
  localAttachmentId,
  type: "document",
  name: id,
  mimeType: "",
  size: 1,
  b64Data: "",
  upload: {
    status: "uploaded" as const,
    reference: { referenceType: "ressource_id" as const, ressource_id: id }
  }
})
it("puts what was written meanwhile behind a change, with each file once", () => {
  const data = { annotations: [], connectors: [] }
  const merged = withFollowUp(
    { ...data, message: [text("a")], files: [aFile("1", "plan")] },
    { ...data, message: [], files: [aFile("2", "plan"), aFile("3", "list")] }
  )
  // The break is added even though the follow-up has no words, so that later words start a
  // paragraph of their own.
  expect(merged.message).toEqual([text("a"), text("\n\n")])
  // Files "1" and "2" both refer to "plan", which is kept once and in its first place.
  expect(merged.files.map(({ name }) => name)).toEqual(["plan", "list"])
})

const cloud = { kind: "cloud-sandbox", supportsAgents: true }
const here = { kind: "local", supportsAgents: false }
/**
 * The rows below override this base, in which the local host is preferred and nothing has been
 * picked or stored.
 */
const anywhere: HostPreference = {
  projectId: "p",
  pick: null,
  storedHostKind: null,
  prefersLocalHost: true,
  hosts: [here, cloud],
  requiresAgents: false
}
const pickedHere = { projectId: "p", hostKind: "local" } as const
// A pick for project "q" says nothing about "p". A stored kind outweighs the preference for the
// local host. The need for agents outweighs even a pick, and leads to the cloud sandbox when the
// hosts at hand include none that runs agents.
it.each<{ when: string; given: Partial<HostPreference>; kind: string }>([
  { when: "nothing is known", given: {}, kind: "local" },
  {
    when: "another project was meant",
    given: { pick: { projectId: "q", hostKind: "cloud-sandbox" } },
    kind: "local"
  },
  { when: "it was so the last time", given: { storedHostKind: "cloud-sandbox" }, kind: cloud.kind },
  {
    when: "an agent can't work where it was wanted",
    given: { pick: pickedHere, requiresAgents: true },
    kind: cloud.kind
  },
  {
    when: "no place runs agents",
    given: { pick: pickedHere, requiresAgents: true, hosts: [here] },
    kind: cloud.kind
  }
])("a session runs in the right place when $when", ({ given, kind }) => {
  expect(resolvePreferredHostKind({ ...anywhere, ...given })).toBe(kind)
})

it("offers only a place that is there", () => {
  const wanted = { preferredHostKind: "cloud-sandbox", currentHostKind: "local" } as const
  // The preferred cloud sandbox is not among the hosts, so the local one is offered.
  expect(resolveOfferedHostKind({ ...wanted, hosts: [here] })).toBe("local")
  // An empty list rules nothing out, and the preference stands.
  expect(resolveOfferedHostKind({ ...wanted, hosts: [] })).toBe("cloud-sandbox")
})

const model = (id: string, currentReasoningEffort = "medium") => ({
  id,
  label: id,
  reasoningEfforts: ["low", "medium", "high"],
  currentReasoningEffort
})
it("takes an effort only for the model that it was chosen for", () => {
  // "high" was chosen for "a", so "b" falls back to its current "medium". Without a model id, as
  // in the next case, the stored effort counts for whichever model is given.
  expect(resolveSelectedReasoningEffort(model("b"), "high", "a")).toBe("medium")
  expect(resolveSelectedReasoningEffort(model("b"), "high")).toBe("high")
  // "gone" is both stored and current but not among the efforts of the model, which leaves the
  // first of them, "low".
  expect(resolveSelectedReasoningEffort(model("b", "gone"), "gone", "b")).toBe("low")
  // The active model at its current effort needs no override, hence the empty object.
  expect(getModelConfig(model("a"), "medium", "a")).toEqual({})
  expect(getModelConfig(model("b"), "high", "a")).toEqual({ model: "b", reasoningEffort: "high" })
})

it("names models whose provider name says which they are", () => {
  // "m1" comes twice with one label and is kept. "m2" has two labels and is dropped, and the last
  // row checks that a repeated "B" doesn't bring it back.
  const labels = [
    ["m1", "A"],
    ["m1", "A"],
    ["m2", "B"],
    ["m2", "C"],
    ["m2", "B"]
  ] as const
  const models = labels.map(([providerModel, label]) => ({ providerModel, label }))
  expect([...modelLabelsFromCatalogue(models)]).toEqual([["m1", "A"]])
})
