import { useState } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { useLastDraftCanvaPart } from "../../canvases/index.ts"

interface WrittenCanva {
  readonly canva: CanvasRecord
  /** More of it is to come. */
  readonly isWriting: boolean
}

/** A document as far as the answer has written it. Finished ones are what they are. */
export function useWrittenCanva(canva: CanvasRecord): WrittenCanva {
  const draftId = canva.version === 0 ? canva.id : null
  const part = useLastDraftCanvaPart((part) => (part?.draftId === draftId ? part : null))
  // The answer goes on with other things before it tells the finished document.
  const [last, setLast] = useState(part)
  if (part && part !== last) setLast(part)
  const written = part ?? last
  if (written === null || written.draftId !== draftId) return { canva, isWriting: false }
  const { content, folder, title = canva.title } = written
  return { canva: { ...canva, content, folder, title }, isWriting: part !== null }
}
