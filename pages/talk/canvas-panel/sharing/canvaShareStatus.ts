/*
 * Works out the one status a shared document is in from the pending flags and the share, then
 * turns it into the fields the dialog draws. Only the three statuses with a share behind them
 * carry a link and a date, and `toView` tells them by that.
 */
import type { CanvasShare } from "#shared/service/canva.ts"

interface SharedState {
  readonly type: "updating" | "outdated" | "shared"
  readonly link: string
  readonly updatedAt: Date
}

export type CanvaShareStatus =
  | { readonly type: "loading" | "unshared" | "revoking" | "creating" }
  | SharedState

export interface CanvaShareState {
  readonly isSharePending: boolean
  readonly isShareQueryLoading: boolean
  readonly isUnsharePending: boolean
  readonly getShareLink: (shareId: string) => string
  readonly share: CanvasShare | null | undefined
}

export function getCanvaShareStatus({
  isSharePending,
  isShareQueryLoading,
  isUnsharePending,
  getShareLink,
  share
}: CanvaShareState): CanvaShareStatus {
  // The order decides: a withdrawal hides a share that is still in the data, so its link is gone
  // from view at once.
  if (isShareQueryLoading) return { type: "loading" }
  if (isUnsharePending) return { type: "revoking" }
  // Null and undefined are alike here: no share.
  if (!share) return { type: isSharePending ? "creating" : "unshared" }
  const type = isSharePending ? "updating" : share.isOutdated ? "outdated" : "shared"
  return { type, link: getShareLink(share.id), updatedAt: share.updatedAt }
}

export interface CanvaShareView {
  readonly isShared: boolean
  /** Nothing is under way. */
  readonly isSettled: boolean
  /** Empty where there is none. */
  readonly link: string
  readonly updatedAt: Date | undefined
  readonly primaryAction: "copy" | "update"
  readonly isOutdated: boolean
}

/** What the dialog shows of it. */
export function toView(status: CanvaShareStatus): CanvaShareView {
  const { type } = status
  // "updating" counts as outdated, so the note and the "update" label stay in place until the new
  // copy is there.
  const isOutdated = type === "updating" || type === "outdated"
  return {
    isShared: type === "creating" || "link" in status,
    isSettled: type === "unshared" || type === "shared" || type === "outdated",
    link: "link" in status ? status.link : "",
    updatedAt: "link" in status ? status.updatedAt : undefined,
    primaryAction: isOutdated ? "update" : "copy",
    isOutdated
  }
}
