import { createContext, useContext } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"

export const CanvasListContext = createContext<readonly CanvasRecord[] | undefined>(undefined)

/** One version of a document of the chat, when the chat has it. */
export function useCanvasRecord(id: string, version: number): CanvasRecord | undefined {
  return useContext(CanvasListContext)?.find(
    (canvas) => canvas.id === id && canvas.version === version
  )
}
