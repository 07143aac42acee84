/*
 * Starts the encoder script as a helper process and reduces it to what a recording session needs:
 * sending, listening, and learning of its end.
 */
import { join } from "node:path"
import type { App } from "#desktop-shell"
import { build } from "../../../base/app/index.ts"

const RECORDING_ARTIFACT_ENCODER_WORKER_FILENAME = "recording-encoder.js"
const RECORDING_ARTIFACT_ENCODER_WORKER_SERVICE_NAME = "Oska recording"

/** A process of its own, which a recording feeds. */
export interface EncoderChannel {
  readonly postMessage: (message: unknown) => void
  readonly onMessage: (listener: (message: unknown) => void) => void
  /**
   * The session starts its next process on this call.
   */
  readonly onExit: (listener: () => void) => void
}

/**
 * Each call starts another process, so a channel belongs to one process and ends with it.
 */
export function forkUtilityProcessChannel(app: Pick<App, "startHelper">): EncoderChannel {
  const helper = app.startHelper(
    join(build.mainFolder, RECORDING_ARTIFACT_ENCODER_WORKER_FILENAME),
    { name: RECORDING_ARTIFACT_ENCODER_WORKER_SERVICE_NAME }
  )
  return {
    postMessage: (message) => helper.post(message),
    onMessage: (listener) => void helper.on("message", listener),
    onExit: (listener) => void helper.on("exit", listener)
  }
}
