/*
 * Keeps a microphone open for as long as a request stands, and sends its sound to the main process
 * in chunks. A new request, a retry, an ended track and a change of devices all lead to
 * #openMicCapture, which raises #micVersion. An attempt that finds another version after its waits
 * gives its stream back. The old stream ends only when the new one is there.
 */
import {
  RecordingChannels,
  type MicRequest,
  type WindowMicrophones
} from "#shared/desktop/recording/channels.ts"
import { readPcm } from "./readPcm.ts"
import { stopTracks } from "./stopTracks.ts"

/**
 * The wait doubles with each failure: 1, 2, 4 and 8 seconds, then 10 each time.
 */
const RETRY_BASE_MS = 1000
const RETRY_MAX_MS = 10_000

/** The microphone of the recorder's page, where no helper of the main process hears one. */
export class MicCapture {
  /**
   * Null from close until the next open, and no attempt begins without it.
   */
  #micRequest: MicRequest | null = null
  #micStream: MediaStream | null = null
  #stopReading: (() => void) | null = null
  /** Null when it is the system's own choice. */
  #micDeviceId: string | null = null
  /**
   * Set only while the system's choice is open, to notice later that this choice has changed.
   */
  #micDefaultLabel: string | null = null
  /** An answer that belongs to an earlier opening counts no more. */
  #micVersion = 0
  #micRetries = 0
  #micRetryTimer: ReturnType<typeof setTimeout> | undefined

  constructor() {
    // Never removed, so an instance is meant to last as long as its page.
    navigator.mediaDevices.addEventListener("devicechange", () => void this.#handleDeviceChange())
  }

  /** Also in place of the one that is open. */
  open(request: MicRequest): void {
    this.#micRequest = request
    this.#micRetries = 0
    void this.#openMicCapture(request.reason)
  }

  close(): void {
    this.#micRequest = null
    // An opening that still waits for its stream then stops it on arrival. Otherwise the
    // microphone would go on after close.
    this.#micVersion += 1
    clearTimeout(this.#micRetryTimer)
    this.#end()
  }

  async tellMicrophones(): Promise<void> {
    const inputs = await listInputs()
    // Read from the track, because #micDeviceId is null when the system chose.
    const open = this.#micStream?.getAudioTracks()[0]?.getSettings().deviceId
    const microphones: WindowMicrophones = {
      names: inputs.filter(isDevice).flatMap(({ label }) => label || []),
      active: findDeviceName(inputs, open)
    }
    desktopShell.send(RecordingChannels.MICROPHONES, microphones)
  }

  async #openMicCapture(reason: string): Promise<void> {
    const request = this.#micRequest
    if (!request) return
    const version = ++this.#micVersion
    clearTimeout(this.#micRetryTimer)
    console.info("opening the mic", { reason })
    try {
      // Without a match the system chooses. With one, exact makes the call fail rather than take
      // another device.
      const device = findFirstInputDevice(await listInputs(), request.deviceNames)
      const stream = await navigator.mediaDevices.getUserMedia({
        audio: {
          ...(device && { deviceId: { exact: device.deviceId } }),
          channelCount: 1,
          echoCancellation: true,
          noiseSuppression: true
        }
      })
      // Listed again because labels can be empty until the user has allowed the microphone.
      const inputs = await listInputs()
      if (version !== this.#micVersion) {
        stopTracks(stream)
        return
      }
      this.#end()
      this.#listen(stream)
      this.#micDeviceId = device?.deviceId ?? null
      this.#micDefaultLabel = device ? null : findDefaultLabel(inputs)
      this.#micRetries = 0
      void this.tellMicrophones()
    } catch (error) {
      // After a newer opening or a close, this failure no longer matters.
      if (version === this.#micVersion) this.#scheduleMicRetry(error)
    }
  }

  #listen(stream: MediaStream): void {
    const [track] = stream.getAudioTracks()
    // Caught in #openMicCapture, so it leads to a retry.
    if (!track) throw new Error("The microphone has no sound")
    this.#micStream = stream
    desktopShell.send(RecordingChannels.MIC_STREAM_STARTED)
    this.#stopReading = readPcm(track, (pcm) => desktopShell.send(RecordingChannels.MIC_CHUNK, pcm))
    track.addEventListener("ended", () => {
      // Stopping a track ourselves fires no such event, so this means that the device was lost.
      if (this.#micStream === stream) void this.#openMicCapture("ended")
    })
  }

  #end(): void {
    this.#stopReading?.()
    this.#stopReading = null
    if (this.#micStream) stopTracks(this.#micStream)
    this.#micStream = null
  }

  #scheduleMicRetry(error: unknown): void {
    const delayMs = getMicRetryDelayMs(error, this.#micRetries)
    console.warn("the mic could not be opened", error)
    if (delayMs === null) return
    this.#micRetries += 1
    console.info("retrying the mic later", { attempt: this.#micRetries, delayMs })
    this.#micRetryTimer = setTimeout(() => void this.#openMicCapture("retry"), delayMs)
  }

  async #handleDeviceChange(): Promise<void> {
    void this.tellMicrophones()
    const version = this.#micVersion
    // While a retry is pending there may be no stream. The retry lists the devices itself.
    if (!this.#micStream || !this.#micRequest) return
    const inputs = await listInputs()
    // The request can have been closed or replaced during the listing.
    if (version !== this.#micVersion || !this.#micRequest) return
    const device = findFirstInputDevice(inputs, this.#micRequest.deviceNames)
    // If the named device has gone and no other name matches, nothing happens here: the end of its
    // track opens anew.
    if (device) {
      // With the names Desk and Headset and Headset open, plugging in Desk leads here.
      if (device.deviceId !== this.#micDeviceId) await this.#openMicCapture("device_changed")
    } else if (this.#micDeviceId === null && findDefaultLabel(inputs) !== this.#micDefaultLabel) {
      await this.#openMicCapture("default_changed")
    }
  }
}

/** Null when the user has said no: only they can change that. */
export const getMicRetryDelayMs = (error: unknown, retries: number): number | null =>
  error instanceof DOMException && error.name === "NotAllowedError"
    ? null
    : Math.min(RETRY_MAX_MS, RETRY_BASE_MS * 2 ** retries)

async function listInputs(): Promise<readonly MediaDeviceInfo[]> {
  const devices = await navigator.mediaDevices.enumerateDevices()
  return devices.filter(({ kind }) => kind === "audioinput")
}

/** By the first name that any of them has. */
function findFirstInputDevice(
  inputs: readonly MediaDeviceInfo[],
  names: readonly string[]
): MediaDeviceInfo | null {
  // The order of the names decides, not that of the devices.
  for (const name of names) {
    const found = inputs.find(({ label }) => label.toLowerCase() === name.toLowerCase())
    if (found) return found
  }
  return null
}

/** Two more stand for what the system would take. */
const isDevice = ({ deviceId }: MediaDeviceInfo): boolean =>
  deviceId !== "default" && deviceId !== "communications"

/** Of the device itself, also where the system has chosen it. */
function findDeviceName(inputs: readonly MediaDeviceInfo[], id: string | undefined): string | null {
  const input = inputs.find(({ deviceId }) => deviceId === id)
  if (!input || isDevice(input)) return input?.label ?? null
  const devices = inputs.filter(isDevice)
  // Some systems keep to themselves which one they have chosen.
  const [only] = devices.length === 1 ? devices : []
  // The entry for the system's choice shares its groupId with the real device. Failing that, a
  // sole device must be the one.
  return (devices.find(({ groupId }) => groupId === input.groupId) ?? only)?.label ?? null
}

/**
 * Where no entry is marked as default, the first input stands for it.
 */
const findDefaultLabel = (inputs: readonly MediaDeviceInfo[]): string | null =>
  (inputs.find(({ deviceId }) => deviceId === "default") ?? inputs[0])?.label ?? null
