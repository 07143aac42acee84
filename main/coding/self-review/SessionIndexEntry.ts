/** One session in the list that the review agent begins with. Times are ISO text. */
export interface SessionIndexEntry {
  readonly id: string
  readonly source: "local" | "web"
  readonly title: string | null
  readonly status: string
  readonly startedAt: string
  /** Of its latest activity. */
  readonly updatedAt: string
  readonly project: { readonly id: string; readonly name: string }
  /** Of its transcript, within the run's folder. */
  readonly path: string
  /** The previous run has read all of it. */
  readonly reviewedBefore: boolean
}
