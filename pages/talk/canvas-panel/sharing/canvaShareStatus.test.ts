/*
 * Checks how the queries' flags and the share become a status, and how a status becomes what the
 * dialog shows.
 */
import { expect, it } from "vitest"
import { getCanvaShareStatus, toView } from "./canvaShareStatus.ts"

const updatedAt = new Date("2026-06-01")
const share = { id: "a", updatedAt, isOutdated: false }
/**
 * Nothing under way and nothing shared; each row below overrides only what it is about.
 */
const idle = {
  isSharePending: false,
  isShareQueryLoading: false,
  isUnsharePending: false,
  getShareLink: (id: string) => `link to ${id}`,
  share: null
}
const shared = { link: "link to a", updatedAt }

// The first row sets two flags to show that loading wins over revoking. The last two show that a
// pending share of an existing copy is "updating", not "outdated" or "creating".
it.each([
  { state: { isShareQueryLoading: true, isUnsharePending: true }, status: { type: "loading" } },
  { state: { isUnsharePending: true, share }, status: { type: "revoking" } },
  { state: {}, status: { type: "unshared" } },
  { state: { isSharePending: true }, status: { type: "creating" } },
  { state: { share }, status: { type: "shared", ...shared } },
  {
    state: { share: { ...share, isOutdated: true } },
    status: { type: "outdated", ...shared }
  },
  { state: { share, isSharePending: true }, status: { type: "updating", ...shared } }
])("knows that a document is $status.type", ({ state, status }) => {
  expect(getCanvaShareStatus({ ...idle, ...state })).toEqual(status)
})

it("shows an old copy as one that can be updated, also while that happens", () => {
  const view = { isShared: true, ...shared, primaryAction: "update", isOutdated: true }
  expect(toView({ type: "outdated", ...shared })).toEqual({ ...view, isSettled: true })
  expect(toView({ type: "updating", ...shared })).toEqual({ ...view, isSettled: false })
  // While the link is being made, the document already counts as shared, though the link is empty.
  expect(toView({ type: "creating" })).toMatchObject({ isShared: true, link: "", isSettled: false })
})
