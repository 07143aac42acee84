import { createContext, useContext } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { findCorrections } from "../../../documents/canvas-records/index.ts"

export const CanvasListContext = createContext<readonly CanvasRecord[] | undefined>(undefined)

/** One version of a document, when the chat has it. What somebody has corrected there comes in its place. */
export function useCanvasRecord(id: string, version: number): CanvasRecord | undefined {
  const canvas = useContext(CanvasListContext) ?? []
  const written = canvas.find((canva) => canva.id === id && canva.version === version)
  return written && (findCorrections(canvas, written) ?? written)
}
