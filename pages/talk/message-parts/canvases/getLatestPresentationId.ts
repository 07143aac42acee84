import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"

interface Presentation {
  readonly id: string
  /** Of its newest version. */
  readonly turn: number
  /** Of its first version. */
  readonly createdAt: Date
}

/** The presentation that the chat worked on last; of several in one turn, the one begun last. */
export function getLatestPresentationId(
  canvas: readonly Pick<CanvasRecord, "id" | "type" | "turn" | "createdAt">[] | null | undefined
): string | null {
  const presentations = new Map<string, Presentation>()
  for (const { id, type, turn, createdAt } of canvas ?? []) {
    if (type !== "presentation") continue
    const known = presentations.get(id)
    presentations.set(id, {
      id,
      turn: Math.max(turn, known?.turn ?? turn),
      createdAt: known && known.createdAt < createdAt ? known.createdAt : createdAt
    })
  }
  let latest: Presentation | null = null
  for (const presentation of presentations.values()) {
    const isLater =
      !latest ||
      presentation.turn > latest.turn ||
      (presentation.turn === latest.turn && presentation.createdAt > latest.createdAt)
    if (isLater) latest = presentation
  }
  return latest?.id ?? null
}
