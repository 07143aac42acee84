/*
 * Checks the copy that is kept of a session's state, from its start to its public form. Several
 * tests build a replica with the entries a, b and c, of which b is still in progress.
 * Notifications go through the reducer, and a test looks either at the new entries or at the bare
 * result type. Checks with toBe matter as much as the values, as they show that an object is
 * shared and not built again. The last test stands apart and looks up projects by their stamps.
 */
import { describe, expect, it } from "vitest"
import { AppServerHistoryEntrySchema } from "#shared/desktop/agent-runtime/entries.ts"
import { anEntry, aState } from "../fixtures/aState.ts"
import { compactCompletedHistoryEntries, publicStateFromReplica } from "./publicState.ts"
import { reduceAppServerNotification } from "./reduceAppServerNotification.ts"
import { replicaStateFromWire } from "./replicaStateFromWire.ts"
import { stampedProjectId } from "./stampedProjectId.ts"

/**
 * Its text is four characters long, so an append at offset 4 fits and one at offset 9 does not.
 */
const growing = anEntry("b", "Once", { generationStatus: "in_progress" })
const aReplica = () =>
  replicaStateFromWire(aState({ history: [anEntry("a", "Hello"), growing, anEntry("c", "End")] }))

it("begins with nothing that only this process says", () => {
  // The notice is there to be dropped: replicaStateFromWire sets the field to undefined after it
  // has spread the state.
  const state = { ...aState(), sessionNotices: [{ level: "info", message: "Old" }] }
  const replica = replicaStateFromWire(state)
  expect(replica.sessionNotices).toBeUndefined()
  // toEqual passes over undefined keys, so a cursor of { before: undefined } counts as {}.
  expect([replica.history, replica.turns]).toEqual([
    { entries: [], cursor: {}, range: "latest" },
    []
  ])
})

/**
 * Gives false for an entry without content, and undefined when the content is empty.
 */
const textOf = (entry: object): unknown =>
  "content" in entry && (entry.content as { readonly text: string }[])[0]?.text

describe("a change", () => {
  // Event 2 is the one that the copy expects next: below, 1 is old and 3 leaves a gap.
  const appended = { sessionId: "s1", eventId: 2, entryId: "b", path: "/content/0/text" }
  const updated = { sessionId: "s1", eventId: 2 }

  it.each([
    [
      "a text that has grown",
      "session/entry/appended",
      { ...appended, offset: 4, text: " more" },
      "Hello, Once more, End"
    ],
    [
      "another entry",
      "session/state/updated",
      { ...updated, entries: [anEntry("d", "New")] },
      "Hello, Once, End, New"
    ],
    [
      "one in another's place",
      "session/state/updated",
      { ...updated, entries: [anEntry("b", "X")] },
      "Hello, X, End"
    ]
  ])("lays %s over the copy, and shares the rest", (_, method, params, texts) => {
    const replica = aReplica()
    const reduced = reduceAppServerNotification(replica, method, params)
    const entries = "state" in reduced ? reduced.state.history.entries : []
    expect(entries.map(textOf).join(", ")).toBe(texts)
    // No case touches entry a, so it must stay the very same object.
    expect(entries[0]).toBe(replica.history.entries[0])
  })

  it("of what the copy no longer reaches back to is no new entry", () => {
    const replica = replicaStateFromWire(
      aState({ history: [anEntry("b", "", { createdAt: 9 })], historyBeforeCursor: "b" })
    )
    // The copy begins at b, made at 9, and has a cursor for what is older. Entry a, made at 8,
    // lies before that and is left out, while c, made at 9 as well, is added.
    const entries = [anEntry("a", "Late", { createdAt: 8 }), anEntry("c", "", { createdAt: 9 })]
    const params = { ...updated, entries }
    expect(reduceAppServerNotification(replica, "session/state/updated", params)).toMatchObject({
      state: { history: { entries: [{ id: "b" }, { id: "c" }] } }
    })
  })

  it.each([
    ["was missed", "session/state/updated", { ...updated, eventId: 3 }, "gap"],
    [
      "tells of another text",
      "session/entry/appended",
      { ...appended, offset: 9, text: "" },
      "gap"
    ],
    [
      "is of an unknown entry",
      "session/entry/appended",
      { ...appended, entryId: "z", offset: 0, text: "" },
      "gap"
    ],
    [
      "leads to no text",
      "session/entry/appended",
      { ...appended, path: "/__proto__/x", offset: 0, text: "" },
      "gap"
    ],
    ["replaces all", "session/state/replaced", updated, "gap"],
    ["does not fit", "session/state/updated", { ...updated, entries: "none" }, "invalid"],
    ["is old", "session/state/updated", { ...updated, eventId: 1 }, "unchanged"],
    ["is another session's", "session/state/updated", { ...updated, sessionId: "s2" }, "unchanged"],
    ["says nothing of a state", "config/updated", {}, "unchanged"]
  ])("that %s is not laid over it", (_, method, params, type) => {
    // The bare type also shows that no state comes with these results.
    expect(reduceAppServerNotification(aReplica(), method, params)).toEqual({ type })
  })
})

it("reads what a newer runtime says of things that this version doesn't know", () => {
  const [type, kind] = ["hologram", "far away"]
  const resource = { kind, uri: "a" }
  const attachment = { source: { kind }, alias: "a", mimeType: "image/png" }
  const content = [{ type }, { type: "resource", resource }, { type: "image", attachment }]
  const entry = { ...anEntry("a", ""), content }
  // The first entry has unknown parts in a known type, the second is of an unknown type itself. A
  // strict schema would throw here.
  const read = AppServerHistoryEntrySchema.array().parse([entry, { ...entry, type }])
  expect(read).toMatchObject([{ content }, { type }])
})

it("makes a public record once for each entry, and holds complete ones only so", () => {
  const replica = aReplica()
  const shown = publicStateFromReplica(replica)
  expect(publicStateFromReplica(replica).history.entries[0]).toBe(shown.history.entries[0])
  expect(Object.isFrozen(shown.history.entries[1])).toBe(true)

  // Entries a and c give way to their public records, while b, still in progress, keeps the
  // replica's own object.
  const compacted = compactCompletedHistoryEntries(replica, shown)
  expect(compacted.history.entries.map((entry, at) => entry === shown.history.entries[at])).toEqual(
    [true, false, true]
  )
  expect(publicStateFromReplica(compacted).history.entries).toEqual(shown.history.entries)
  // With nothing left to replace, the same replica comes back.
  expect(compactCompletedHistoryEntries(compacted, shown)).toBe(compacted)
})

it.each([
  [{ kind: "local", id: "p" }, "p"],
  [{ kind: "cloud", id: "c" }, "p"],
  [{ kind: "cloud", id: "p" }, undefined],
  [{ kind: "none" }, undefined]
] as const)("finds the project of the stamp %o: %s", (stamp, id) => {
  // The kind decides which id is compared: "c" finds p through its cloud link, but a cloud stamp
  // of "p" finds nothing, although a local project has that id.
  expect(stampedProjectId([{ id: "p", cloud: { projectId: "c" } }], stamp)).toBe(id)
})
