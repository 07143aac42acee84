/*
 * Measures what recording costs in time, memory and load by running a separate measuring program
 * against a local meeting service and a local transcription socket. The programs, the voice and
 * both servers are prepared as the module loads, so that work is in none of the figures. Several
 * limits are ratios to another measurement on the same machine, such as the bare encoder or half
 * the length, which keeps them independent of its speed.
 */
import { Encoder } from "@evan/opus"
import { execFile } from "node:child_process"
import { once } from "node:events"
import { mkdtempSync, rmSync, writeFileSync } from "node:fs"
import type { AddressInfo } from "node:net"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { promisify } from "node:util"
import { WebSocketServer } from "ws"
import { SAMPLE_RATE } from "#shared/records/meetings/audioChannels.ts"
import type {
  LiveTranscriptionServiceMessage,
  TranscriptionDelta
} from "#shared/service/liveTranscription.ts"
import { type Bench, timed } from "../../../scripts/measure.ts"
import { aMeetingService } from "./fixtures/aMeetingService.ts"
import { buildRecordingPrograms } from "./fixtures/buildRecordingPrograms.ts"

const MEETING_SECONDS = 120
/** Three hours, a sentence each five seconds. */
const EARLIER_SENTENCES = 2160
/**
 * Bytes in 20 milliseconds of sound with two bytes a sample. If the rate were 16,000, that would
 * be 640.
 */
const PACKET_BYTES = (2 * SAMPLE_RATE * 20) / 1000

const programs = await buildRecordingPrograms()
const sound = aVoice(10)
const soundPath = join(programs, "sound")
writeFileSync(soundPath, sound)
const scenePath = join(programs, "scene.json")
// The same voice plays on both sides, microphone and system.
writeFileSync(scenePath, JSON.stringify({ mic: soundPath, system: soundPath }))
const service = await aMeetingService()
const transcription = await serveTranscription()

const standIn = [join(import.meta.dirname, "../../../stand-ins/audio-helper/start.ts"), scenePath]
const hastyHelper = join(import.meta.dirname, "fixtures/hastyHelper.ts")
/** Without a speed as fast as it goes. */
const record = (seconds: number, speed = "") =>
  run<{ readonly ms: number; readonly megabytes: number }>(
    [hastyHelper, soundPath, String(seconds), speed],
    "record",
    seconds
  )
let fourthHour: Promise<{ readonly percent: number; readonly longestTaskMs: number }> | undefined
/**
 * Two measurements below read this one run: its promise is kept, so the fourth hour is attended
 * once.
 */
const attendFourthHour = () => (fourthHour ??= run(standIn, "attend", EARLIER_SENTENCES))

export default [
  {
    name: "two minutes of both sides, to their files and the service (the bare native encoder)",
    // The program's own count of milliseconds, so starting its process is not judged here unless
    // it counts that itself.
    measure: async () => (await record(MEETING_SECONDS)).ms,
    limit: { times: 1.5, of: () => timed(encodeBare) },
    runs: 5
  },
  {
    name: "four minutes of them (two minutes)",
    // Twice the sound may take 2.2 times as long: work that grew faster than the length of the
    // meeting would break the limit.
    measure: async () => (await record(2 * MEETING_SECONDS)).ms,
    limit: { times: 2.2, of: async () => (await record(MEETING_SECONDS)).ms },
    runs: 5
  },
  {
    name: "the main process's memory for four minutes (two minutes)",
    // Sound that comes faster than it can be written has to wait in memory.
    measure: async () => (await record(2 * MEETING_SECONDS, "20")).megabytes,
    unit: "MB",
    limit: { times: 1.05, of: async () => (await record(MEETING_SECONDS, "20")).megabytes },
    runs: 3
  },
  {
    name: "more work of the main process in the fourth hour of a meeting than idle",
    measure: async () => (await attendFourthHour()).percent,
    unit: "% of a core",
    limit: 3,
    runs: 1
  },
  {
    name: "its longest task then, checkpoints included",
    measure: async () => (await attendFourthHour()).longestTaskMs,
    limit: 20,
    runs: 1
  },
  {
    name: "from the key to the first frame in the encoder",
    measure: async () => (await run<{ readonly ms: number }>(standIn, "begin")).ms,
    limit: 300
  }
] satisfies Bench[]

/** Both sides, one after the other. */
function encodeBare(): void {
  for (let side = 0; side < 2; side++) {
    const encoder = new Encoder({ channels: 1, sample_rate: SAMPLE_RATE, application: "voip" })
    encoder.bitrate = 24_000
    encoder.complexity = 5
    // Fifty packets of 20 milliseconds make a second, so 6,000 for each side.
    for (let packet = 0; packet < MEETING_SECONDS * 50; packet++) {
      // The voice lasts ten seconds, which is 500 packets exactly. Packet 500 starts at 0 again,
      // and no packet is cut short at the end.
      const start = (packet * PACKET_BYTES) % sound.length
      encoder.encode(sound.subarray(start, start + PACKET_BYTES))
    }
  }
}

/** Has the measuring program record with this helper. */
async function run<Result>(
  helper: readonly string[],
  measure: string,
  amount = 0
): Promise<Result> {
  // A folder of its own for each run, so that no run finds meetings left by an earlier one.
  const folder = mkdtempSync(join(tmpdir(), "measured-recording-"))
  // Each word is quoted, so a path with spaces stays one word in the command.
  const OSKA_AUDIO_HELPER = [process.execPath, ...helper].map((word) => `"${word}"`).join(" ")
  const { stdout } = await promisify(execFile)(
    process.execPath,
    [
      join(programs, "measuring-program.js"),
      measure,
      folder,
      service.url,
      transcription,
      String(amount)
    ],
    { env: { ...process.env, OSKA_AUDIO_HELPER } }
  )
  rmSync(folder, { recursive: true, force: true, maxRetries: 5 })
  // The program must print its result as JSON and nothing else to standard output.
  return JSON.parse(stdout) as Result
}

/** Something like one: syllables of a hum. In the second half it listens. */
function aVoice(seconds: number): Buffer {
  // Samples are computed from their index alone, so each run hears the same voice.
  const samples = Int16Array.from({ length: seconds * SAMPLE_RATE }, (_, index) => {
    const time = index / SAMPLE_RATE
    // Swings between 110 and 150 Hz.
    const pitch = 130 + 20 * Math.sin(2 * time)
    // Of ten seconds it speaks from 0 to 2.4 and from 3 to 5, and is silent but for the hiss after
    // that.
    const isSpeaking = time < seconds / 2 && time % 3 < 2.4
    // Just the upper half of the wave counts, which gives 3.3 syllables a second with gaps between
    // them.
    const loudness = isSpeaking ? Math.max(0, Math.sin(2 * Math.PI * 3.3 * time)) : 0
    let hum = 0
    // Nineteen tones, each weaker by its number. Even if all peaked together they would add up to
    // about 3.55, and 6,000 times that still fits into 16 bits.
    for (let overtone = 1; overtone < 20; overtone++) {
      hum += Math.sin(2 * Math.PI * pitch * overtone * time) / overtone
    }
    // Scrambles the index in place of a random number. Index 1 gives 0.919 - 0.5 = 0.419, and with
    // the factor 20 the hiss stays within 10 either way.
    const hiss = ((index * 7919) % 1000) / 1000 - 0.5
    return 6000 * loudness * hum + 20 * hiss
  })
  return Buffer.from(samples.buffer)
}

/** Takes all sound, has three hours of words at once, and goes on with two each second. */
async function serveTranscription(): Promise<string> {
  // Port 0 lets the system choose a free one; it can be read once the server listens, hence the
  // wait before the address is returned.
  const server = new WebSocketServer({ port: 0, host: "127.0.0.1" })
  await once(server, "listening")
  server.on("connection", (line) => {
    const say = (message: LiveTranscriptionServiceMessage): void =>
      line.send(JSON.stringify(message))
    // Even sentences go to one channel and odd ones to the other. Each spans four seconds of its
    // five, so sentence 2160 starts at 10,800 seconds, right after the three hours.
    const write = (sentence: number, words: Partial<TranscriptionDelta> = {}): void =>
      say({
        type: "transcription.delta",
        channel: sentence % 2 === 0 ? "audio_in" : "audio_out",
        text: "and then we thought about the next catalogue and its printer for a while",
        utteranceId: String(sentence),
        startSeconds: 5 * sentence,
        endSeconds: 5 * sentence + 4,
        speakerId: null,
        isCorrection: false,
        ...words
      })
    let word = 0
    const words = setInterval(() => {
      word += 1
      // A new sentence each ten words: words 1 to 9 go to sentence 2160, word 10 opens 2161.
      write(EARLIER_SENTENCES + Math.floor(word / 10), { text: " catalogue" })
    }, 500)
    line.on("close", () => clearInterval(words))
    line.on("message", (data) => {
      // Looks at the first 40 bytes alone, so large sound messages cost little. The type therefore
      // has to stand at the very front of a message.
      const type = /"type":"([^"]*)"/.exec((data as Buffer).toString("latin1", 0, 40))?.[1]
      if (type === "meeting.start") {
        say({ type: "meeting.ready" })
        for (let sentence = 0; sentence < EARLIER_SENTENCES; sentence++) write(sentence)
      }
      if (type === "meeting.end") say({ type: "meeting.done", status: "success" })
    })
  })
  return `ws://127.0.0.1:${(server.address() as AddressInfo).port}`
}
