import { useCallback, useEffect, useMemo, useReducer } from "react"
import {
  trackReferenceToMediaStream,
  type TrackReference
} from "../room/trackReferenceToMediaStream.ts"
import { analyserReducer, initialAnalyserState } from "./analyserReducer.ts"

/** Somebody who speaks as usual is about that loud. */
const USUAL_VOICE = 0.12

/** Tells how loud a voice is at the moment, from 0 to 1. */
export function useLoudness(voice: TrackReference | null): () => number {
  const stream = useMemo(() => trackReferenceToMediaStream(voice), [voice])
  const [{ analyser, dataArray }, dispatch] = useReducer(analyserReducer, initialAnalyserState)
  useEffect(() => {
    if (!stream) return undefined
    const context = new AudioContext()
    const analyser = context.createAnalyser()
    const { frequencyBinCount: bufferLength } = analyser
    context.createMediaStreamSource(stream).connect(analyser)
    dispatch({ type: "INIT", analyser, bufferLength, dataArray: new Uint8Array(bufferLength) })
    return () => {
      dispatch({ type: "RESET" })
      void context.close()
    }
  }, [stream])
  return useCallback(() => {
    if (!analyser || !dataArray) return 0
    analyser.getByteTimeDomainData(dataArray)
    const power = dataArray.reduce((sum, sample) => sum + ((sample - 128) / 128) ** 2, 0)
    return Math.min(1, Math.sqrt(power / dataArray.length) / USUAL_VOICE)
  }, [analyser, dataArray])
}
