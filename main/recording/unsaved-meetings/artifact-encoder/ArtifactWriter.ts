import { randomInt } from "node:crypto"
import {
  closeSync,
  constants,
  existsSync,
  fsyncSync,
  ftruncateSync,
  mkdirSync,
  openSync,
  readFileSync,
  writeSync
} from "node:fs"
import { dirname } from "node:path"
import { RECORDING_ARTIFACT_PROFILE } from "../artifacts/profile.ts"
import { OGG_OPUS_GRANULE_SAMPLE_RATE } from "../ogg/layout.ts"
import {
  buildOggPage,
  buildOpusHead,
  buildOpusTags,
  FIRST_PAGE,
  LAST_PAGE,
  type OggPageContent
} from "../ogg/pages.ts"
import { readOggOpus, type FinishedSound } from "../ogg/readOgg.ts"
import type { OpusLibrary } from "./OpusLibrary.ts"
import { SET_BITRATE, SET_COMPLEXITY, WasmOpusEncoder } from "./WasmOpusEncoder.ts"

const { sampleRate, channelCount, frameDurationMs, bitrateKbps, complexity, opusApplication } =
  RECORDING_ARTIFACT_PROFILE
const PACKET_SAMPLES = (sampleRate * frameDurationMs) / 1000
const PACKET_BYTES = 2 * channelCount * PACKET_SAMPLES
const PACKET_GRANULES = (OGG_OPUS_GRANULE_SAMPLE_RATE * frameDurationMs) / 1000
/** A second: the most that a crash takes. */
const PACKETS_PER_PAGE = 1000 / frameDurationMs
const SILENCE = new Uint8Array(PACKET_BYTES)

interface Page {
  readonly bytes: Buffer
  readonly packetCount: number
}

export interface WrittenSound extends FinishedSound {
  /** The end of the file, where the disk had no room for it. */
  readonly unwritten?: Uint8Array
}

/** Writes one side of a recording, a page at a time. On a full disk they wait here: the longest meeting takes 50 MB. */
export class ArtifactWriter {
  readonly #encoder: WasmOpusEncoder
  readonly #filePath: string
  readonly #preSkip: number
  readonly #serialNumber: number
  /** Null until there is room for a new file. */
  #file: number | null
  /** Of the next page. */
  #sequenceNumber = 0
  /** In the file. */
  #size = 0
  #writtenPackets = 0
  /** That are not in the file yet. */
  #pages: Page[] = []
  #nextPacket = 0
  /** Of the page that isn't whole yet. */
  #packets: Uint8Array[] = []

  constructor(library: OpusLibrary, filePath: string) {
    this.#encoder = new WasmOpusEncoder(library, {
      sampleRate,
      channels: channelCount,
      application: opusApplication,
      frameSize: PACKET_SAMPLES
    })
    this.#encoder.encoderCtl(SET_BITRATE, bitrateKbps * 1000)
    this.#encoder.encoderCtl(SET_COMPLEXITY, complexity)
    this.#filePath = filePath
    this.#file = openFile(filePath)
    const earlier = this.#file === null ? null : readFileSync(this.#file)
    const sound = earlier && readOggOpus(earlier)
    if (this.#file !== null && sound) {
      const { lastIntactPage, pages, preSkip } = sound
      const count = pages.indexOf(lastIntactPage) + 1
      // What stands on the last page of all comes again: whoever had to finish the file has died over it.
      const isFinished = (earlier[lastIntactPage.start + 5]! & LAST_PAGE) !== 0
      const last = pages[isFinished ? count - 2 : count - 1]!
      this.#preSkip = preSkip
      this.#serialNumber = earlier.readUInt32LE(last.start + 14)
      this.#sequenceNumber = pages.indexOf(last) + 1
      this.#size = last.end
      this.#writtenPackets = last.granulePosition / PACKET_GRANULES
      this.#nextPacket = this.#writtenPackets
      ftruncateSync(this.#file, this.#size)
      if (this.#sequenceNumber === 1) this.#writeTags()
      return
    }
    this.#preSkip = this.#encoder.lookahead * (OGG_OPUS_GRANULE_SAMPLE_RATE / sampleRate)
    this.#serialNumber = randomInt(2 ** 32)
    if (this.#file !== null) ftruncateSync(this.#file, 0)
    const inputSampleRate = sampleRate
    const head = buildOpusHead({ channelCount, preSkip: this.#preSkip, inputSampleRate })
    this.#append({ headerType: FIRST_PAGE, granulePosition: 0, packets: [head] })
    this.#writeTags()
  }

  get writtenPackets(): number {
    return this.#writtenPackets
  }

  /** Whether there was no room for what has come. */
  get isHeldUp(): boolean {
    return this.#pages.length > 0
  }

  /** What is here already is left out, and silence stands for what never came. */
  write(first: number, pcm: Uint8Array): void {
    while (this.#nextPacket < first) this.#add(SILENCE)
    const known = this.#nextPacket - first
    for (let start = known * PACKET_BYTES; start < pcm.length; start += PACKET_BYTES) {
      this.#add(pcm.subarray(start, start + PACKET_BYTES))
    }
  }

  sync(): void {
    if (this.#file !== null) fsyncSync(this.#file)
  }

  /** Null without any sound. */
  finalize(): WrittenSound | null {
    const count = this.#nextPacket
    if (count === 0) return null
    // The last samples come out only with one packet more. The position says where the sound ends.
    this.#packets.push(this.#encoder.encode(SILENCE))
    const granulePosition = this.#preSkip + count * PACKET_GRANULES
    this.#append({ headerType: LAST_PAGE, granulePosition, packets: this.#packets })
    this.#packets = []
    this.sync()
    const unwritten = Buffer.concat(this.#pages.map(({ bytes }) => bytes))
    return {
      endedAtSeconds: (count * frameDurationMs) / 1000,
      sizeBytes: this.#size + unwritten.length,
      ...(unwritten.length > 0 && { unwritten })
    }
  }

  close(): void {
    this.#encoder.destroy()
    if (this.#file !== null) closeSync(this.#file)
  }

  #add(pcm: Uint8Array): void {
    this.#packets.push(this.#encoder.encode(pcm))
    this.#nextPacket += 1
    if (this.#packets.length < PACKETS_PER_PAGE) return
    const granulePosition = this.#nextPacket * PACKET_GRANULES
    const packetCount = this.#packets.length
    this.#append({ headerType: 0, granulePosition, packets: this.#packets }, packetCount)
    this.#packets = []
  }

  #writeTags(): void {
    this.#append({ headerType: 0, granulePosition: 0, packets: [buildOpusTags()] })
  }

  #append(content: Omit<OggPageContent, "serialNumber" | "sequenceNumber">, packetCount = 0): void {
    const bytes = buildOggPage({
      ...content,
      serialNumber: this.#serialNumber,
      sequenceNumber: this.#sequenceNumber
    })
    this.#sequenceNumber += 1
    this.#pages.push({ bytes, packetCount })
    this.writePages()
  }

  /** As many as there is room for. */
  writePages(): void {
    this.#file ??= openFile(this.#filePath)
    if (this.#file === null) return
    let count = 0
    for (const { bytes, packetCount } of this.#pages) {
      if (!tryWrite(this.#file, bytes, this.#size)) break
      this.#size += bytes.length
      this.#writtenPackets += packetCount
      count += 1
    }
    this.#pages.splice(0, count)
  }
}

/** Null where a new file can't be made for now. One that is there has to be read first. */
function openFile(filePath: string): number | null {
  try {
    mkdirSync(dirname(filePath), { recursive: true, mode: 0o700 })
    return openSync(filePath, constants.O_RDWR | constants.O_CREAT, 0o600)
  } catch (error) {
    if (existsSync(filePath)) throw error
    return null
  }
}

/** What is left of a page that doesn't fit is written over by the next attempt. */
function tryWrite(file: number, page: Buffer, position: number): boolean {
  try {
    for (let sent = 0; sent < page.length;) {
      sent += writeSync(file, page, sent, page.length - sent, position + sent)
    }
    return true
  } catch {
    return false
  }
}
