export { computeChunkStats, type ChunkStats } from "./computeChunkStats.ts"
export { createHealthCheckInterval } from "./createHealthCheckInterval.ts"
export type {
  AudioConsumer,
  CaptureCallbacks,
  CaptureResult,
  SoundCapture
} from "./SoundCapture.ts"
