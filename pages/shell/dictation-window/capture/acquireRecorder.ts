/*
 * Opens a microphone and prepares a recorder for it, which the caller starts and later releases.
 * Whatever goes wrong on the way becomes a CaptureError with a reason that can be reported.
 */
import type { CaptureFailure } from "#shared/desktop/dictation/index.ts"

/** Speech keeps all of its sounds at this. */
const AUDIO_BITS_PER_SECOND = 32_000

export interface RecorderHandle {
  readonly stream: MediaStream
  readonly track: MediaStreamTrack
  readonly recorder: MediaRecorder
  /** Closes the microphone. */
  readonly release: () => void
}

/** Nobody can be heard. */
export class CaptureError extends Error {
  readonly reason: CaptureFailure

  constructor(cause: unknown) {
    super("The microphone could not be opened", { cause })
    this.reason = failureReason(cause)
  }
}

/** Fails with `CaptureError`, and leaves nothing open then. */
export async function acquireRecorder(deviceId: string | null): Promise<RecorderHandle> {
  // Declared outside the try, so that the catch can close a microphone that was opened before a
  // later step failed.
  let stream: MediaStream | null = null
  try {
    // The id is asked for exactly; without that the browser could quietly give another device.
    stream = await navigator.mediaDevices.getUserMedia({
      audio: deviceId === null || { deviceId: { exact: deviceId } }
    })
    const [track] = stream.getAudioTracks()
    if (!track) throw new Error("No audio track")
    const recorder = new MediaRecorder(stream, { audioBitsPerSecond: AUDIO_BITS_PER_SECOND })
    // A constant keeps the narrowed type inside the closure, which the variable would lose.
    const opened = stream
    const release = (): void => {
      // Stopped before its tracks, and not when it is inactive already, where stop would throw. So
      // release also works after the device is unplugged.
      if (recorder.state !== "inactive") recorder.stop()
      stopTracks(opened)
    }
    return { stream, track, recorder, release }
  } catch (cause) {
    if (stream) stopTracks(stream)
    throw new CaptureError(cause)
  }
}

function stopTracks(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop()
}

/**
 * What is neither a refusal nor a missing device is "failed", such as a stream without an audio
 * track.
 */
function failureReason(cause: unknown): CaptureFailure {
  const name = cause instanceof DOMException ? cause.name : ""
  if (name === "NotAllowedError") return "refused"
  return name === "NotFoundError" || name === "OverconstrainedError" ? "no_microphone" : "failed"
}
