/*
 * Checks the rules of the automations, the optimistic changes behind them and the collecting of
 * pull requests, with neither rendering nor a real service. Two builders supply most of the data:
 * aPullRequest makes an open GitHub artifact, and offer adds a subscription to form the input of
 * the automation functions. Texts run through a real translator with the English messages, so a
 * changed wording can break a case just as changed logic can. Failing calls and pages are made up
 * inside the tests that need them.
 */
import { QueryClient } from "@tanstack/react-query"
import { createTranslator } from "use-intl/core"
import { expect, it, vi } from "vitest"
import type { SessionArtifact, Subscription } from "#shared/service/code/sideWork.ts"
import { aSession } from "../../session-records/caches/examples/aSession.ts"
import {
  applyAction,
  newSubscription,
  removeRefusedAutoMerges,
  revertAction,
  withSet,
  withSubscription,
  type ArtifactAction
} from "./artifactChanges.ts"
import {
  getArchiveOnMerge,
  getAutoFix,
  getAutoMerge,
  getAutoMergeAvailability
} from "./automations.ts"
import texts from "./en.json" with { type: "json" }
import { collectAttributedPullRequests, fetchAllSessionArtifacts } from "./sessionPullRequests.ts"

const t = createTranslator({ locale: "en", messages: texts, namespace: "Code" })

/**
 * The id is also the externalKey, so one word matches a subscription or a duplicate. `details` is
 * merged over the defaults, whereas `changes` replaces whole fields: details passed in there would
 * drop the defaults.
 */
const aPullRequest = (
  id: string,
  details: object = {},
  changes: Partial<SessionArtifact> = {}
): SessionArtifact => ({
  id,
  sessionId: "s",
  kind: "pull_request",
  provider: "github",
  externalKey: id,
  externalUrl: `https://github.com/oska/app/pull/${id}`,
  discoveredAt: "2026-05-04T10:00:00.000Z",
  viewedAt: null,
  details: { pullRequestNumber: 7, state: "open", isAutoMergeEnabled: false, ...details },
  ...changes
})

it("offers a merge by itself only where there can be one", () => {
  // No flag at all points to the repository. The last line has the same lifecycle with false, and
  // there the merge is on offer.
  expect(getAutoMergeAvailability("open", undefined)).toMatchObject({ reason: "repository" })
  expect(getAutoMergeAvailability("draft", false)).toMatchObject({ reason: "draft" })
  expect(getAutoMergeAvailability("unknown", false)).toEqual({ type: "unknown" })
  expect(getAutoMergeAvailability("open", false)).toEqual({ type: "available" })
})

/**
 * Lays the changes over a blank subscription. It must carry the externalKey of the artifact, or
 * findSubscription would not find it.
 */
const offer = (artifact: SessionArtifact, changes: Partial<Subscription> = {}) => ({
  artifact,
  subscriptions: {
    status: "success" as const,
    available: true,
    subscriptions: [{ ...newSubscription(artifact.externalKey), ...changes }]
  },
  isPending: false,
  t,
  onSetEnabled: () => {}
})

// `says` is matched in part, so a row names just what it is about, and undefined asks for no
// switch at all. Merged comes twice because the subscription decides: on keeps the switch and its
// note, off makes it unavailable.
it.each([
  { when: "GitLab", artifact: aPullRequest("1", {}, { provider: "gitlab" }), says: undefined },
  {
    when: "merged, and on",
    artifact: aPullRequest("1", { state: "merged" }),
    changes: { archiveOnMerge: true },
    says: { isOn: true, note: { text: "It is merged. The session goes to the archive." } }
  },
  {
    when: "merged, and off",
    artifact: aPullRequest("1", { state: "merged" }),
    says: { status: "unavailable", reason: "It is merged already." }
  },
  {
    when: "on by default",
    artifact: aPullRequest("1"),
    changes: { archiveOnMerge: true, archiveOnMergeByDefault: true },
    says: { isOn: true, note: { needsAttention: false } }
  }
])("archives after the merge: $when", ({ artifact, changes, says }) => {
  const automation = getArchiveOnMerge(offer(artifact, changes))
  if (says) expect(automation).toMatchObject(says)
  else expect(automation).toBeUndefined()
})

it("asks for attention only where the agent should repair, and has stopped", () => {
  const paused = { state: "paused", pauseReason: "no_access" } as const
  // The pause is the same in both calls and just the switch differs, which ties needsAttention to
  // the switch.
  const note = (changes: Partial<Subscription>) =>
    getAutoFix(offer(aPullRequest("1"), { ...paused, ...changes }))
  expect(note({ enabled: true })).toMatchObject({ isOn: true, note: { needsAttention: true } })
  expect(note({ enabled: false })).toMatchObject({ isOn: false, note: { needsAttention: false } })
})

// `wanted` is what the failed call asked for, `isOn` what the details say now. In the first three
// rows they differ, so a note is due. In the last they agree, and the refusal no longer counts.
it.each([
  { when: "refused", wanted: true, isOn: false, message: "No", says: "No" },
  { when: "not switched on", wanted: true, isOn: false, says: /does not merge by itself/ },
  { when: "not switched off", wanted: false, isOn: true, says: /still merges by itself/ },
  { when: "done without a word of it", wanted: true, isOn: true, says: null }
])("says how it stands after a failed try to merge by itself: $when", (row) => {
  // Rows without a message get null, which makes getAutoMerge fall back to its own translated
  // text.
  const { wanted: enabled, isOn, message = null, says } = row
  const automation = getAutoMerge({
    ...offer(aPullRequest("1", { isAutoMergeEnabled: isOn })),
    refusal: { enabled, message },
    onDismissRefusal: () => {}
  })
  // An exact text and null pass as they are, and a pattern is wrapped for the comparison. Null has
  // to stay bare, since it stands for no note at all rather than a note without text.
  const text = says === null || typeof says === "string" ? says : expect.stringMatching(says)
  const note = text === null ? null : { text, needsAttention: true }
  expect(automation).toMatchObject({ isOn, note })
})

// toMatchObject also compares the length of arrays, so the two entries expected after a dismissal
// prove that the row has gone.
it.each<{ action: ArtifactAction; shown: object[] }>([
  {
    action: { type: "setAutoMerge", enabled: true },
    shown: [{ id: "1" }, { id: "2", details: { isAutoMergeEnabled: true } }, { id: "3" }]
  },
  { action: { type: "dismiss" }, shown: [{ id: "1" }, { id: "3" }] }
])("shows $action at once, and takes it back", ({ action, shown }) => {
  const before = ["1", "2", "3"].map((id) => aPullRequest(id))
  const after = applyAction(before, "2", action)
  expect(after).toMatchObject(shown)
  // Index 1 is the middle of three: a row put back at either end would fail the comparison with
  // `before`.
  const undo = { previous: before[1], previousIndex: 1 }
  expect(revertAction(after, undo, action)).toEqual(before)
  // The service has brought it back already.
  expect(revertAction(before, undo, action)).toEqual(before)
  // Without the flag there is nothing to switch, so the action has to leave the artifact as it
  // was.
  const byHand = aPullRequest("2", { isAutoMergeEnabled: undefined })
  if (action.type !== "dismiss") expect(applyAction([byHand], "2", action)).toEqual([byHand])
})

it("ends a pause with the switch, and remembers who has pressed it", () => {
  const paused = { ...newSubscription("1"), state: "paused", pauseReason: "unknown" } as const
  const on = { enabled: true, enabledBy: "user", state: "active", pauseReason: null }
  // A list of one is expected, so the changed subscription must replace the paused one under the
  // same key.
  expect(withSubscription([paused], withSet(paused, { enabled: true }))).toMatchObject([on])
  // Changing the other switch leaves the pause alone.
  expect(withSet(paused, { archiveOnMerge: true })).toMatchObject({ pauseReason: "unknown" })
  // The key "2" is new to the list, so here the subscription is added: one and one make two.
  expect(withSubscription([paused], newSubscription("2"))).toHaveLength(2)
})

it("forgets what was refused of one pull request", async () => {
  const cache = new QueryClient().getMutationCache()
  // Runs a mutation that rejects without a retry, so that it stays in the cache as failed. The
  // catch keeps the expected rejection from ending the test.
  const refuse = (artifactId: string, type: string) =>
    cache
      .build(new QueryClient(), { mutationFn: () => Promise.reject(new Error("No")), retry: false })
      .execute({ artifactId, action: { type } })
      .catch(() => {})
  await Promise.all([
    refuse("1", "setAutoMerge"),
    refuse("1", "dismiss"),
    refuse("2", "setAutoMerge")
  ])
  removeRefusedAutoMerges(cache, { id: "1" })
  // What remains shows that both conditions count: the dismissal has the same id but another
  // action, and the other refusal has the same action but another id.
  expect(cache.getAll().map(({ state }) => state.variables)).toEqual([
    { artifactId: "1", action: { type: "dismiss" } },
    { artifactId: "2", action: { type: "setAutoMerge" } }
  ])
})

it("lists each pull request once, with the first session that has it, and broken ones first", () => {
  // "own" is listed by the session and by its first child, "shared" by both children. "broken" is
  // the very last one handed in, yet has to lead the result.
  const [one, two] = [aSession({ id: "one" }), aSession({ id: "two" })]
  const [own, shared, late] = ["own", "shared", "late"].map((id) => aPullRequest(id))
  const broken = aPullRequest("broken", { checks: "failed" })
  const listed = collectAttributedPullRequests({
    ownPullRequests: [own!],
    childSessions: [
      { session: one, pullRequests: [own!, shared!] },
      { session: two, pullRequests: [shared!, late!, broken] }
    ]
  })
  // Undefined marks what belongs to the session itself, even though a child lists it too.
  expect(listed.map(({ artifact, childSession }) => [artifact.id, childSession?.id])).toEqual([
    ["broken", "two"],
    ["own", undefined],
    ["shared", "one"],
    ["late", "two"]
  ])
})

/**
 * Fakes a service with the given number of pages and one artifact on each. With 3 pages the
 * cursors are "1", "2" and null, and the result is 3.
 */
async function countRead(pages: number): Promise<number> {
  let asked = 0
  // The order inside the object matters: asked goes up while the artifact is made, and nextCursor
  // then compares the new value.
  const query = async () => ({
    artifacts: [aPullRequest(String(++asked))],
    nextCursor: asked < pages ? String(asked) : null
  })
  const client = { sessions: { listArtifacts: { query } } }
  return (await fetchAllSessionArtifacts(client as never, "s")).artifacts.length
}

it("reads page after page, and gives up on a service that never ends", async () => {
  // Keeps the warning off the console and counts it. The count runs through the whole test, so the
  // quiet cases have to come before the one that warns.
  const warn = vi.spyOn(console, "warn").mockReturnValue()
  expect([await countRead(1), await countRead(20)]).toEqual([1, 20])
  expect(warn).not.toHaveBeenCalled()
  // The 20th of 21 pages still carries a cursor, so reading stops there with 20 artifacts and one
  // warning. With exactly 20 pages the last cursor is null and nothing is said.
  expect(await countRead(21)).toBe(20)
  expect(warn).toHaveBeenCalledOnce()
})
