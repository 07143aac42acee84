import { RecordingChannels, type MicRequest } from "#shared/desktop/recording/channels.ts"
import { readPcm } from "./readPcm.ts"

const RETRY_BASE_MS = 1000
const RETRY_MAX_MS = 10_000

/** The microphone of the recorder's page, where no helper of the main process hears one. */
export class MicCapture {
  #request: MicRequest | null = null
  #stream: MediaStream | null = null
  #stopReading: (() => void) | null = null
  /** Null when it is the system's own choice. */
  #deviceId: string | null = null
  #defaultLabel: string | null = null
  /** An answer that belongs to an earlier opening counts no more. */
  #version = 0
  #retries = 0
  #retryTimer: ReturnType<typeof setTimeout> | undefined

  constructor() {
    navigator.mediaDevices.addEventListener("devicechange", () => void this.#handleDeviceChange())
  }

  /** Also in place of the one that is open. */
  open(request: MicRequest): void {
    this.#request = request
    this.#retries = 0
    void this.#openMic(request.reason)
  }

  close(): void {
    this.#request = null
    this.#version += 1
    clearTimeout(this.#retryTimer)
    this.#end()
  }

  async #openMic(reason: string): Promise<void> {
    const request = this.#request
    if (!request) return
    const version = ++this.#version
    clearTimeout(this.#retryTimer)
    console.info("opening the mic", { reason })
    try {
      const device = findFirstInputDevice(await listInputs(), request.deviceNames)
      const stream = await navigator.mediaDevices.getUserMedia({
        audio: {
          ...(device && { deviceId: { exact: device.deviceId } }),
          channelCount: 1,
          echoCancellation: true,
          noiseSuppression: true
        }
      })
      const inputs = await listInputs()
      if (version !== this.#version) {
        stopTracks(stream)
        return
      }
      this.#end()
      this.#listen(stream)
      this.#deviceId = device?.deviceId ?? null
      this.#defaultLabel = device ? null : findDefaultLabel(inputs)
      this.#retries = 0
    } catch (error) {
      if (version === this.#version) this.#scheduleMicRetry(error)
    }
  }

  #listen(stream: MediaStream): void {
    const [track] = stream.getAudioTracks()
    if (!track) throw new Error("The microphone has no sound")
    this.#stream = stream
    desktopShell.send(RecordingChannels.MIC_STREAM_STARTED)
    this.#stopReading = readPcm(track, (pcm) => desktopShell.send(RecordingChannels.MIC_CHUNK, pcm))
    track.addEventListener("ended", () => {
      if (this.#stream === stream) void this.#openMic("ended")
    })
  }

  #end(): void {
    this.#stopReading?.()
    this.#stopReading = null
    if (this.#stream) stopTracks(this.#stream)
    this.#stream = null
  }

  #scheduleMicRetry(error: unknown): void {
    const delayMs = getMicRetryDelayMs(error, this.#retries)
    console.warn("the mic could not be opened", error)
    if (delayMs === null) return
    this.#retries += 1
    console.info("retrying the mic later", { attempt: this.#retries, delayMs })
    this.#retryTimer = setTimeout(() => void this.#openMic("retry"), delayMs)
  }

  async #handleDeviceChange(): Promise<void> {
    const version = this.#version
    if (!this.#stream || !this.#request) return
    const inputs = await listInputs()
    if (version !== this.#version || !this.#request) return
    const device = findFirstInputDevice(inputs, this.#request.deviceNames)
    if (device) {
      if (device.deviceId !== this.#deviceId) await this.#openMic("device_changed")
    } else if (this.#deviceId === null && findDefaultLabel(inputs) !== this.#defaultLabel) {
      await this.#openMic("default_changed")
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
  for (const name of names) {
    const found = inputs.find(({ label }) => label.toLowerCase() === name.toLowerCase())
    if (found) return found
  }
  return null
}

const findDefaultLabel = (inputs: readonly MediaDeviceInfo[]): string | null =>
  (inputs.find(({ deviceId }) => deviceId === "default") ?? inputs[0])?.label ?? null

function stopTracks(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop()
}
