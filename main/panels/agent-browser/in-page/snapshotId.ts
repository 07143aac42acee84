export interface SnapshotNumbers {
  /** Later snapshots have higher ones. */
  readonly order: number
  /** The highest number of a reference before this snapshot. */
  readonly lastRef: number
}

/**
 * A new document knows nothing of the one before it. It goes on with the numbers in the id, so that a
 * reference of an old page never means an element of the new one.
 */
export const formatSnapshotId = ({ order, lastRef }: SnapshotNumbers): string =>
  `s${order}-${lastRef}`

export function readSnapshotId(id: string): SnapshotNumbers {
  const [, order = 0, lastRef = 0] = /^s(\d+)-(\d+)$/.exec(id) ?? []
  return { order: Number(order), lastRef: Number(lastRef) }
}
