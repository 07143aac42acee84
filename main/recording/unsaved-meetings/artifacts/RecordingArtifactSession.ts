import { rm } from "node:fs/promises"
import { join } from "node:path"
import { withTimeout } from "#shared/helpers/values/withTimeout.ts"
import {
  DESKTOP_AUDIO_CHANNELS,
  FRAME_DURATION_MS,
  type DesktopAudioChannel
} from "#shared/records/meetings/audioChannels.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import type { FinalizedFile, FromEncoder, ToEncoder } from "../artifact-encoder/messages.ts"
import type { EncoderChannel } from "./encoderChannel.ts"
import { RECORDING_ARTIFACT_PROFILE } from "./profile.ts"
import type { RecordingArtifact } from "./recordingArtifact.ts"
import { WaitingFrames } from "./WaitingFrames.ts"

/** A disk that is busy with a large file holds its writers up for half a minute, and the last words with them. */
const FINALIZE_TIMEOUT_MS = 5 * 60_000
const SYNC_TIMEOUT_MS = 5000
const RESTART_DELAY_MS = 500
/** A process that has died so often at once has no room to run, for now. */
const MAX_DEATHS_IN_A_ROW = 5
const LATE_RESTART_DELAY_MS = 15_000
/** A full disk may have room again. */
const REOPEN_DELAY_MS = 3000

const PACKETS_PER_FRAME = FRAME_DURATION_MS / RECORDING_ARTIFACT_PROFILE.frameDurationMs

const log = getLogger("recording")

interface Options {
  /** Of this recording alone. */
  readonly folder: string
  readonly libraryPath: string
  readonly openChannel: () => EncoderChannel
  /** Once, when sound has to wait because the disk doesn't take it. */
  readonly onHeldUp?: () => void
  /** The disk still has no room for the end of a file, which is `sizeBytes` long with it. */
  readonly onUnwritten?: (filePath: string, sizeBytes: number, end: Uint8Array) => void
}

/**
 * Keeps the sound of a recording as files, while a process of its own writes them. When that one dies, the next goes on
 * with the same files: frames are kept here until they stand in them.
 */
export class RecordingArtifactSession {
  readonly artifacts: readonly RecordingArtifact[]
  readonly #options: Options
  readonly #waiting: Readonly<Record<DesktopAudioChannel, WaitingFrames>> = {
    audio_in: new WaitingFrames(),
    audio_out: new WaitingFrames()
  }
  readonly #syncs = new Map<number, () => void>()
  /** Sides whose file can't be written for now. */
  readonly #failed = new Set<DesktopAudioChannel>()
  #channel: EncoderChannel | null = null
  /** False while files are being opened: what the encoder is sent then would find none. */
  #isOpen = false
  #isFlushing = false
  #deathsInARow = 0
  #restartTimer: NodeJS.Timeout | undefined
  #syncCount = 0
  #finalized: PromiseWithResolvers<readonly FinalizedFile[]> | null = null
  #isOver = false
  #hasToldHeldUp = false

  constructor(options: Options) {
    this.#options = options
    this.artifacts = DESKTOP_AUDIO_CHANNELS.map((channel) => ({
      channel,
      filePath: join(options.folder, `${channel}.ogg`)
    }))
    this.#start()
  }

  /** One frame of a side. They are numbered from 0, and those left out are silence. */
  write(channel: DesktopAudioChannel, sequenceNumber: number, frame: Uint8Array): void {
    this.#waiting[channel].add(sequenceNumber, frame)
    if (!this.#isOpen || this.#isFlushing) return
    this.#isFlushing = true
    // Frames come several at once.
    queueMicrotask(() => {
      this.#isFlushing = false
      this.#flush()
    })
  }

  /** What has been written so far survives a power cut from then on. */
  async sync(): Promise<void> {
    if (!this.#isOpen) return
    const id = ++this.#syncCount
    const synced = new Promise<void>((resolve) => void this.#syncs.set(id, resolve))
    this.#post({ type: "sync", id })
    await withTimeout(SYNC_TIMEOUT_MS, synced).catch(() => {})
    this.#syncs.delete(id)
  }

  /** The files that are complete. Of the others, whatever is there can be read all the same. */
  async finalize(): Promise<readonly FinalizedFile[]> {
    this.#finalized = Promise.withResolvers()
    // The disk may have room by now, or the encoder.
    if (!this.#channel) this.#start()
    else if (this.#failed.size > 0) this.#openFiles([...this.#failed])
    else if (this.#isOpen) this.#post({ type: "finalize" })
    try {
      return await withTimeout(FINALIZE_TIMEOUT_MS, this.#finalized.promise)
    } catch (error) {
      log.warn("Recording artifacts were not finished", { error })
      return []
    } finally {
      this.#end()
    }
  }

  /** Throws the files away. */
  async discard(reason: string): Promise<void> {
    log.info("Discarding recording artifacts", { reason })
    this.#end()
    await rm(this.#options.folder, { recursive: true, force: true }).catch(() => {})
  }

  #start(): void {
    clearTimeout(this.#restartTimer)
    try {
      this.#openEncoder()
    } catch (error) {
      log.warn("The recording encoder could not be started", { error })
      this.#restart()
    }
  }

  #openEncoder(): void {
    const channel = this.#options.openChannel()
    this.#channel = channel
    channel.onMessage((message) => {
      if (this.#channel === channel) this.#receive(message as FromEncoder)
    })
    channel.onExit(() => {
      if (this.#channel === channel) this.#restart()
    })
    this.#openFiles(DESKTOP_AUDIO_CHANNELS)
  }

  #openFiles(channels: readonly DesktopAudioChannel[]): void {
    this.#isOpen = false
    for (const channel of channels) this.#failed.delete(channel)
    const files = this.artifacts.filter(({ channel }) => channels.includes(channel))
    this.#post({ type: "open", libraryPath: this.#options.libraryPath, files })
  }

  #restart(): void {
    this.#channel = null
    this.#isOpen = false
    if (this.#isOver) return
    this.#deathsInARow += 1
    log.warn("The recording encoder has ended", { deathsInARow: this.#deathsInARow })
    const isHopeless = this.#deathsInARow > MAX_DEATHS_IN_A_ROW
    if (isHopeless) {
      this.#tellHeldUp()
      this.#finalized?.resolve([])
    }
    this.#restartTimer = setTimeout(
      () => {
        if (!this.#isOver) this.#start()
      },
      isHopeless ? LATE_RESTART_DELAY_MS : RESTART_DELAY_MS
    )
  }

  #tellHeldUp(): void {
    if (this.#hasToldHeldUp || this.#isOver) return
    this.#hasToldHeldUp = true
    this.#options.onHeldUp?.()
  }

  /** What has come meanwhile waits, and stands in the file afterwards. */
  #reopenLater(channel: DesktopAudioChannel): void {
    const encoder = this.#channel
    setTimeout(() => {
      if (this.#channel === encoder && !this.#finalized && !this.#isOver) this.#openFiles([channel])
    }, REOPEN_DELAY_MS)
  }

  #receive(answer: FromEncoder): void {
    switch (answer.type) {
      case "opened":
        this.#isOpen = true
        for (const frames of Object.values(this.#waiting)) frames.sendAgain()
        this.#flush()
        if (this.#finalized) this.#post({ type: "finalize" })
        break
      case "written":
        this.#deathsInARow = 0
        this.#waiting[answer.channel].forgetBefore(
          Math.floor(answer.nextPacket / PACKETS_PER_FRAME)
        )
        break
      case "synced":
        this.#syncs.get(answer.id)?.()
        break
      case "failed":
        log.warn("Recording artifact failed", { channel: answer.channel, error: answer.error })
        this.#failed.add(answer.channel)
        this.#reopenLater(answer.channel)
        this.#tellHeldUp()
        break
      case "held_up":
        this.#tellHeldUp()
        break
      case "finalized":
        for (const file of answer.files) this.#handOverEnd(file)
        this.#finalized?.resolve(answer.files)
        break
      default:
        answer satisfies never
    }
  }

  #handOverEnd({ channel, sizeBytes, unwritten }: FinalizedFile): void {
    const artifact = this.artifacts.find((one) => one.channel === channel)
    if (artifact && unwritten) this.#options.onUnwritten?.(artifact.filePath, sizeBytes, unwritten)
  }

  #flush(): void {
    if (!this.#isOpen) return
    for (const channel of DESKTOP_AUDIO_CHANNELS) {
      for (const { first, pcm } of this.#waiting[channel].takeUnsent()) {
        this.#post({ type: "frames", channel, first: first * PACKETS_PER_FRAME, pcm })
      }
    }
  }

  #post(message: ToEncoder): void {
    this.#channel?.postMessage(message)
  }

  #end(): void {
    this.#isOver = true
    this.#isOpen = false
    // It is deaf to signals, which come to all programs at a log-off.
    this.#post({ type: "leave" })
  }
}
