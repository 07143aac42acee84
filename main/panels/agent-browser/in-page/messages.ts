/** What the main process asks of a snapshot. Lengths are UTF-16 units. */
export interface SnapshotPayload {
  readonly scopeRef?: string | undefined
  /** The snapshot that named `scopeRef`. */
  readonly scopeSnapshotId?: string | undefined
  readonly find?: string | undefined
  readonly interactiveOnly: boolean
  readonly viewportOnly: boolean
  /** Addresses of links. */
  readonly includeUrls?: boolean | undefined
  readonly maxChars: number
  /** Of the snapshot that is made. */
  readonly snapshotId: string
  /** Its references outlive this snapshot, however old they are. */
  readonly protectedSnapshotId?: string | undefined
  /** References of snapshots before this one count no more. */
  readonly minSnapshotOrder?: number | undefined
  readonly maxNodes: number
  readonly maxGenerations: number
}

export interface TargetPayload {
  /** As "e12". */
  readonly target: string
}

export interface FillTargetPayload {
  /** What has the keyboard, when missing. */
  readonly target?: string | undefined
  readonly clear: boolean
}

export interface ChoicePayload extends FillTargetPayload {
  readonly text: string
}

export interface ScrollPayload {
  /** The page itself, when missing. */
  readonly target?: string | undefined
  readonly direction: "up" | "down" | "left" | "right"
  /** Of what is seen at once. */
  readonly pages: number
}

/** The element has left the page, or nobody remembers it. */
export interface StaleRef {
  readonly status: "stale_ref"
}

export interface NotActionable {
  readonly status: "not_actionable"
  /** For the assistant, as it stands. */
  readonly reason: string
}

export type PageAnswer<Value> = ({ readonly status: "ok" } & Value) | StaleRef

export const staleRef: StaleRef = { status: "stale_ref" }

export const notActionable = (reason: string): NotActionable => ({
  status: "not_actionable",
  reason
})
