import { randomInt } from "node:crypto"
import { closeSync, fsyncSync, ftruncateSync, openSync, readFileSync, writeSync } from "node:fs"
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
/** On a full disk packets wait for room: half an hour of them. */
const MAX_WAITING_PACKETS = 1800 * PACKETS_PER_PAGE
const SILENCE = new Uint8Array(PACKET_BYTES)

/** Writes one side of a recording, a page at a time. */
export class ArtifactWriter {
  readonly #encoder: WasmOpusEncoder
  readonly #file: number
  readonly #preSkip: number
  readonly #serialNumber: number
  #sequenceNumber: number
  #size: number
  /** In the file. */
  #writtenPackets: number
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
    this.#file = openSync(filePath, "a+", 0o600)
    const earlier = readFileSync(this.#file)
    const sound = readOggOpus(earlier)
    if (sound) {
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
      ftruncateSync(this.#file, this.#size)
      if (this.#sequenceNumber === 1) this.#writeTags()
      return
    }
    this.#preSkip = this.#encoder.lookahead * (OGG_OPUS_GRANULE_SAMPLE_RATE / sampleRate)
    this.#serialNumber = randomInt(2 ** 32)
    this.#sequenceNumber = 0
    this.#size = 0
    this.#writtenPackets = 0
    ftruncateSync(this.#file, 0)
    const inputSampleRate = sampleRate
    const head = buildOpusHead({ channelCount, preSkip: this.#preSkip, inputSampleRate })
    try {
      this.#append({ headerType: FIRST_PAGE, granulePosition: 0, packets: [head] })
      this.#writeTags()
    } catch (error) {
      this.close()
      throw error
    }
  }

  get writtenPackets(): number {
    return this.#writtenPackets
  }

  /** Whether there was no room for what has come. It is tried again with each page. */
  get isHeldUp(): boolean {
    return this.#packets.length >= PACKETS_PER_PAGE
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
    fsyncSync(this.#file)
  }

  /** Null without any sound. */
  finalize(): FinishedSound | null {
    const count = this.#nextPacket
    if (count === 0) return null
    // The last samples come out only with one packet more. The position says where the sound ends.
    this.#packets.push(this.#encoder.encode(SILENCE))
    while (this.#packets.length > PACKETS_PER_PAGE) this.#writePage()
    const granulePosition = this.#preSkip + count * PACKET_GRANULES
    this.#append({ headerType: LAST_PAGE, granulePosition, packets: this.#packets })
    this.#packets = []
    this.sync()
    return { endedAtSeconds: (count * frameDurationMs) / 1000, sizeBytes: this.#size }
  }

  close(): void {
    this.#encoder.destroy()
    closeSync(this.#file)
  }

  get #nextPacket(): number {
    return this.#writtenPackets + this.#packets.length
  }

  #add(pcm: Uint8Array): void {
    this.#packets.push(this.#encoder.encode(pcm))
    if (this.#packets.length % PACKETS_PER_PAGE !== 0) return
    try {
      while (this.#packets.length >= PACKETS_PER_PAGE) this.#writePage()
    } catch (error) {
      if (this.#packets.length > MAX_WAITING_PACKETS) throw error
    }
  }

  #writePage(): void {
    const packets = this.#packets.slice(0, PACKETS_PER_PAGE)
    const writtenPackets = this.#writtenPackets + packets.length
    this.#append({ headerType: 0, granulePosition: writtenPackets * PACKET_GRANULES, packets })
    this.#packets.splice(0, packets.length)
    this.#writtenPackets = writtenPackets
  }

  #writeTags(): void {
    this.#append({ headerType: 0, granulePosition: 0, packets: [buildOpusTags()] })
  }

  /** A page that doesn't fit on the disk leaves nothing behind. */
  #append(content: Omit<OggPageContent, "serialNumber" | "sequenceNumber">): void {
    const page = buildOggPage({
      ...content,
      serialNumber: this.#serialNumber,
      sequenceNumber: this.#sequenceNumber
    })
    try {
      for (let sent = 0; sent < page.length;) sent += writeSync(this.#file, page, sent)
    } catch (error) {
      ftruncateSync(this.#file, this.#size)
      throw error
    }
    this.#size += page.length
    this.#sequenceNumber += 1
  }
}
