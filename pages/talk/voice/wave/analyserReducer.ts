/**
 * Keeps an audio analyser together with the buffer that it fills, for a React reducer. INIT
 * replaces all the fields in one step, so a new analyser never stands beside an old buffer, and
 * RESET empties them.
 */
export const ANALYSER_STATUS = { IDLE: "idle", READY: "ready" } as const

export interface AnalyserState {
  readonly status: (typeof ANALYSER_STATUS)[keyof typeof ANALYSER_STATUS]
  readonly analyser: AnalyserNode | null
  /** Of `dataArray`, which takes what the analyser has heard last. */
  readonly bufferLength: number
  readonly dataArray: Float32Array<ArrayBuffer> | null
}

export type AnalyserAction =
  | ({ readonly type: "INIT" } & Omit<AnalyserState, "status">)
  | { readonly type: "RESET" }

export const initialAnalyserState: AnalyserState = {
  status: ANALYSER_STATUS.IDLE,
  analyser: null,
  bufferLength: 0,
  dataArray: null
}

export function analyserReducer(state: AnalyserState, action: AnalyserAction): AnalyserState {
  switch (action.type) {
    case "INIT": {
      const { analyser, bufferLength, dataArray } = action
      return { status: ANALYSER_STATUS.READY, analyser, bufferLength, dataArray }
    }
    case "RESET":
      // The same object each time, so a RESET while idle changes nothing.
      return initialAnalyserState
    default:
      return state
  }
}
