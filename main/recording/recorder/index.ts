export { Recorder, type RecorderOptions } from "./Recorder.ts"
export { recordingRpcs } from "./rpc.ts"
