/*
 * Records what the speakers play through the browser's screen sharing and passes it on over
 * `desktopShell`. A start asks for a stream, tries again after errors that may pass, keeps the
 * sound track and has `readPcm` turn it into pieces, each sent as a message. Readiness, refusal
 * and failure go out as messages too, so `start` does not throw for a failed request. Asking takes
 * time, so a version number tells a start that was overtaken by a later start or stop that it must
 * give back what it got.
 */
import { RecordingChannels, type CaptureReadiness } from "#shared/desktop/recording/channels.ts"
import { messageOf } from "#shared/helpers/values/messageOf.ts"
import { readPcm } from "./readPcm.ts"
import { stopTracks } from "./stopTracks.ts"

/**
 * With three attempts and 500 ms between them there are at most two waits, so retrying adds one
 * second to the time of the requests themselves.
 */
const MAX_ATTEMPTS = 3
const RETRY_DELAY_MS = 500

/** What the speakers play, where the browser gives it to pages. */
export class SystemCapture {
  #stream: MediaStream | null = null
  #stopReading: (() => void) | null = null
  /** Another one for each start and each stop. */
  #systemCaptureVersion = 0

  /** In place of the one that is open. */
  async start(): Promise<void> {
    this.stop()
    // Read after `stop`, which has just raised it: if the number was 4, this start holds 5, and
    // the next start or stop makes it 6, so `isStillWanted` turns false for good.
    const version = this.#systemCaptureVersion
    const isStillWanted = (): boolean => version === this.#systemCaptureVersion
    try {
      const stream = await requestWithRetries(requestSystemMediaStream, {
        isStillWanted,
        onRetry: (attempt, errorName) =>
          console.info("retrying getDisplayMedia", { attempt, errorName })
      })
      // The stream may come after a stop, which could not end it because `#stream` is set only in
      // `#listen`. Without this the browser would go on sharing with nobody to stop it.
      if (!isStillWanted()) {
        stopTracks(stream)
        return
      }
      const isStarted = this.#listen(stream)
      tellReadiness({ systemAudioAvailable: isStarted, isPermissionDenied: false })
    } catch (error) {
      // A start that was overtaken keeps quiet, or its late error would be taken for one of the
      // capture that replaced it.
      if (!isStillWanted()) return
      if (error instanceof DOMException && error.name === "NotAllowedError") {
        tellReadiness({ systemAudioAvailable: false, isPermissionDenied: true })
      } else {
        desktopShell.send(RecordingChannels.SYSTEM_CAPTURE_ERROR, messageOf(error))
      }
    }
  }

  stop(): void {
    // Raised even when nothing is open, since a request may still be waiting for its answer.
    this.#systemCaptureVersion += 1
    this.#stopReading?.()
    this.#stopReading = null
    if (this.#stream) stopTracks(this.#stream)
    this.#stream = null
  }

  /** False for a stream without sound. */
  #listen(stream: MediaStream): boolean {
    // Nobody looks at the picture.
    for (const track of stream.getVideoTracks()) track.enabled = false
    const [track] = stream.getAudioTracks()
    if (!track) {
      stopTracks(stream)
      return false
    }
    this.#stream = stream
    this.#stopReading = readPcm(track, (pcm) =>
      desktopShell.send(RecordingChannels.SYSTEM_CHUNK, pcm)
    )
    track.addEventListener("ended", () => {
      // The event may belong to a stream that was replaced; it must not stop the new one.
      if (this.#stream !== stream) return
      this.stop()
      desktopShell.send(RecordingChannels.SYSTEM_CAPTURE_ERROR, "The speakers' sound has ended")
    })
    return true
  }
}

/** Why browsers refuse: they want a page that is in front, and that somebody has used. */
function getSystemCaptureDiagnostics() {
  const { hasBeenActive, isActive } = navigator.userActivation
  return {
    href: location.href,
    origin: location.origin,
    visibilityState: document.visibilityState,
    hidden: document.hidden,
    hasFocus: document.hasFocus(),
    readyState: document.readyState,
    isSecureContext,
    userActivation: { hasBeenActive, isActive }
  }
}

async function requestSystemMediaStream(): Promise<MediaStream> {
  console.info("requesting getDisplayMedia", getSystemCaptureDiagnostics())
  // Browsers give no sound without a picture.
  const stream = await navigator.mediaDevices.getDisplayMedia({ video: true, audio: true })
  const [audioTracks, videoTracks] = [stream.getAudioTracks(), stream.getVideoTracks()]
  console.info("getDisplayMedia resolved", {
    audioTracks: audioTracks.length,
    videoTracks: videoTracks.length
  })
  return stream
}

export async function requestWithRetries<Result>(
  request: () => Promise<Result>,
  {
    isStillWanted,
    onRetry
  }: {
    readonly isStillWanted: () => boolean
    readonly onRetry: (attempt: number, errorName: string) => void
  }
): Promise<Result> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await request()
    } catch (error) {
      // A refusal such as `NotAllowedError` leaves at the first attempt, so the user is not asked
      // again. The third failure leaves without a wait.
      if (attempt === MAX_ATTEMPTS || !isRetryableError(error)) throw error
      onRetry(attempt, error.name)
      await new Promise((resolve) => setTimeout(resolve, RETRY_DELAY_MS))
      // Checked after the wait, so that no new request opens for a capture nobody wants; `start`
      // drops this error.
      if (!isStillWanted()) throw error
    }
  }
}

/** The page was not in front yet, or something else holds the source. */
const isRetryableError = (error: unknown): error is DOMException =>
  error instanceof DOMException && ["InvalidStateError", "NotReadableError"].includes(error.name)

const tellReadiness = (readiness: CaptureReadiness): void =>
  desktopShell.send(RecordingChannels.CAPTURE_READY, readiness)
