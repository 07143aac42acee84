import { formatSnapshotId, readSnapshotId } from "../in-page/snapshotId.ts"
import type { BrowserSnapshotResult } from "../service/pageOperations.ts"
import { BROWSER_SNAPSHOT_MAX_GENERATIONS } from "./buildIsolatedSnapshotExpression.ts"
import { extractSnapshotRefDescriptions } from "./extractSnapshotRefDescriptions.ts"

/** The snapshots of one view that the agent can still go by. */
export class SnapshotRegistry {
  /** By snapshot, the oldest first: what it says of its references. */
  readonly #snapshots = new Map<string, ReadonlyMap<string, string>>()
  #order = 0
  #lastRef = 0

  /** Of the snapshot that is made next. */
  nextId(): string {
    return formatSnapshotId({ order: ++this.#order, lastRef: this.#lastRef })
  }

  /** Older snapshots than this are forgotten in the page, too. */
  get oldestOrder(): number {
    const [oldest] = this.#snapshots.keys()
    return oldest === undefined ? this.#order : readSnapshotId(oldest).order
  }

  /** The snapshot with the protected id stays, however old it is. */
  add({ snapshotId, tree }: BrowserSnapshotResult, protectedSnapshotId?: string): void {
    const descriptions = extractSnapshotRefDescriptions(tree)
    for (const reference of descriptions.keys()) {
      this.#lastRef = Math.max(this.#lastRef, Number(reference.slice(1)))
    }
    this.#snapshots.set(snapshotId, descriptions)
    for (const id of this.#snapshots.keys()) {
      if (this.#snapshots.size <= BROWSER_SNAPSHOT_MAX_GENERATIONS) break
      if (id !== protectedSnapshotId) this.#snapshots.delete(id)
    }
  }

  /** Undefined when the snapshot, or any where none is named, has not given out the reference. */
  describe(reference: string, snapshotId = this.issuerOf(reference)): string | undefined {
    return snapshotId === undefined ? undefined : this.#snapshots.get(snapshotId)?.get(reference)
  }

  /** The snapshot that gave out a reference. */
  issuerOf(reference: string): string | undefined {
    return [...this.#snapshots].find(([, descriptions]) => descriptions.has(reference))?.[0]
  }

  /** Numbers go on, so that no reference comes a second time. */
  clear(): void {
    this.#snapshots.clear()
  }
}
