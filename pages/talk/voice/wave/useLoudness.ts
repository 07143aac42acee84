/*
 * Turns a published audio track into a function that reads its present loudness. While there is a
 * stream, an effect keeps an `AudioContext` with an analyser for it; the reducer hands analyser
 * and buffer to the function, which gives 0 as long as they are missing.
 */
import { useCallback, useEffect, useMemo, useReducer } from "react"
import { readLoudness } from "../../../parts/voice/index.ts"
import {
  trackReferenceToMediaStream,
  type TrackReference
} from "../room/trackReferenceToMediaStream.ts"
import { analyserReducer, initialAnalyserState } from "./analyserReducer.ts"

/** Tells how loud a voice is at the moment, from 0 to 1. */
export function useLoudness(voice: TrackReference | null): () => number {
  const stream = useMemo(() => trackReferenceToMediaStream(voice), [voice])
  const [{ analyser, dataArray }, dispatch] = useReducer(analyserReducer, initialAnalyserState)
  useEffect(() => {
    if (!stream) return undefined
    const context = new AudioContext()
    const analyser = context.createAnalyser()
    const { frequencyBinCount: bufferLength } = analyser
    const dataArray = new Float32Array(bufferLength)
    // The analyser isn't connected to the speakers: it measures and plays nothing.
    context.createMediaStreamSource(stream).connect(analyser)
    dispatch({ type: "INIT", analyser, bufferLength, dataArray })
    return () => {
      dispatch({ type: "RESET" })
      void context.close()
    }
  }, [stream])
  // Changes only with the analyser, so effects that depend on it, like the waveform's loop, don't
  // restart on each render.
  return useCallback(
    () => (analyser && dataArray ? readLoudness(analyser, dataArray) : 0),
    [analyser, dataArray]
  )
}
