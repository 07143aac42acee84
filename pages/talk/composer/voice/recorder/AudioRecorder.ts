export const RECORDER_STATUS = {
  IDLE: "idle",
  RECORDING: "recording",
  STOPPED: "stopped"
} as const

type RecorderStatus = (typeof RECORDER_STATUS)[keyof typeof RECORDER_STATUS]

/** One recording after the other, each a file that the service can read. */
export class AudioRecorder {
  #status: RecorderStatus = RECORDER_STATUS.IDLE
  #recorder: MediaRecorder | null = null
  #recordingBlob: Promise<Blob> | null = null

  start(stream: MediaStream): void {
    const parts: Blob[] = []
    const recorder = new MediaRecorder(stream, { mimeType: "audio/webm;codecs=opus" })
    const { promise, resolve } = Promise.withResolvers<Blob>()
    recorder.addEventListener("dataavailable", ({ data }) => parts.push(data))
    // Also when the microphone goes by itself.
    recorder.addEventListener("stop", () => resolve(new Blob(parts, { type: recorder.mimeType })))
    recorder.start()
    this.#recorder = recorder
    this.#recordingBlob = promise
    this.#status = RECORDER_STATUS.RECORDING
  }

  /** Once it has stopped, it gives the same recording again. Null without any. */
  async stop(): Promise<Blob | null> {
    if (this.#status === RECORDER_STATUS.RECORDING) {
      this.#status = RECORDER_STATUS.STOPPED
      this.#recorder?.stop()
    }
    return this.#recordingBlob
  }
}
