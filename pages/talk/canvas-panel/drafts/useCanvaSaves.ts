import { useState } from "react"
import { useCreateCanva, useUpdateCanva } from "../../../documents/canvas-data/index.ts"
import type { CanvaSaves } from "./canvaDrafts.ts"

/** Always the same ones. They work on after the component is gone. */
export function useCanvaSaves(): CanvaSaves {
  const { mutateAsync: create } = useCreateCanva()
  const { mutateAsync: update } = useUpdateCanva()
  const [saves] = useState<CanvaSaves>(() => ({
    create: (canvas) => create(canvas),
    update: (change) => update(change)
  }))
  return saves
}
