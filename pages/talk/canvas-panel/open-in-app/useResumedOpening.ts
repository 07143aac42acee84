import { createContext, useContext, useEffect, useEffectEvent } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { isSameCanvasVersion } from "#shared/records/canvas/isSameCanvasVersion.ts"
import type { OpenCanvaInAppResume } from "../../../parts/storage-uploads/index.ts"
import type { AppOpening } from "./useOpenInApp.ts"

/** Null from the second time on: whoever opens the document later does not want it uploaded again. */
export type TakeResume = () => OpenCanvaInAppResume | null

/** With what somebody has come back from signing in to a storage service, if they have. */
export const OpenInAppResumeContext = createContext<TakeResume>(() => null)

/** Goes on with what somebody had to sign in for. */
export function useResumedOpening(canva: CanvasRecord, opening: AppOpening | null): void {
  const takeResume = useContext(OpenInAppResumeContext)
  const goOn = useEffectEvent(() => {
    const left = takeResume()
    const isLeft =
      left && isSameCanvasVersion(canva, { id: left.canvaId, version: left.canvaVersion })
    // Where signing in has failed, it asks again.
    if (isLeft && left.connectorOAuthCallback) void opening?.goOn()
  })
  const canOpen = opening !== null
  useEffect(() => {
    if (canOpen) goOn()
  }, [canOpen])
}
