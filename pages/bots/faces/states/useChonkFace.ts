import { useEffect, useRef, useState } from "react"
import type { ChonkState } from "./chonkState.ts"
import { nextChonkFace, type ChonkFaceStep } from "./nextChonkFace.ts"

/** The face that is shown of a bot in this state. It follows calmly: nobody can read one that flickers. */
export function useChonkFace(state: ChonkState): ChonkState {
  const [shown, setShown] = useState(state)
  /** What is shown, or will be. */
  const face = useRef<ChonkFaceStep>(null)
  useEffect(() => {
    const incoming = { state, since: Date.now() }
    let timer: ReturnType<typeof setTimeout>
    const follow = (): void => {
      const next = nextChonkFace(face.current, incoming)
      face.current = next
      timer = setTimeout(
        () => {
          setShown(next.state)
          // A bot that is done has yet to become calm.
          if (next.state !== state) follow()
        },
        Math.max(0, next.since - Date.now())
      )
    }
    follow()
    return () => clearTimeout(timer)
  }, [state])
  return shown
}
