/*
 * Runs recording sessions against a temporary folder, mostly with real encoder processes, and
 * measures or decodes the Ogg files that come out. Frames go in through `write`, obstacles are put
 * in the way of the disk or the process, and `finalize` then has to account for all the sound. The
 * helpers at the side make tones whose pitch tells the second they belong to, and find that pitch
 * again in the decoded sound. Two tests need no process: one drives restarts with a fake clock,
 * the other compares a computed page length with built pages.
 */
import {
  linkSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  truncateSync,
  writeFileSync
} from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { setTimeout as pause } from "node:timers/promises"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import type { Helper } from "#desktop-shell"
import { startHelper } from "../../../../desktop-shell/helpers/startHelper.ts"
import { decodeOggOpus } from "../fixtures/decodeOggOpus.ts"
import { buildOggPage, measureOggPages } from "../ogg/pages.ts"
import { measureOggOpusFile } from "../ogg/readOgg.ts"
import { readRecordingArtifactSessionFile } from "./readRecordingArtifactSessionFile.ts"
import { RecordingArtifactSession } from "./RecordingArtifactSession.ts"
import { UnwrittenSound } from "./UnwrittenSound.ts"

const encoderScript = join(import.meta.dirname, "../artifact-encoder/start.ts")
const libraryPath = join(import.meta.dirname, "../../../../node_modules/@evan/opus/wasm/simd.wasm")
/**
 * A tenth of a second at 16 kHz, so 20 frames end at 2 seconds and 120 frames at 12.
 */
const FRAME_SAMPLES = 1600
let folder = ""
let helpers: Helper[] = []

beforeEach(() => void (folder = mkdtempSync(join(tmpdir(), "artifacts-"))))
afterEach(() => {
  helpers = []
  rmSync(folder, { recursive: true, force: true })
})

/**
 * Signal 0 only asks whether the process exists, and `kill` throws when it doesn't.
 */
const isRunning = ({ pid }: Helper): boolean => {
  try {
    return process.kill(pid!, 0)
  } catch {
    return false
  }
}

type Listeners = Pick<
  ConstructorParameters<typeof RecordingArtifactSession>[0],
  "onHeldUp" | "onUnwritten"
>

const open = (listeners: Listeners = {}) =>
  new RecordingArtifactSession({
    ...listeners,
    folder,
    libraryPath,
    // Called again for each restart, so the length of `helpers` tells how many processes there
    // have been, and the last one is the newest.
    openChannel() {
      const helper = startHelper(encoderScript, { name: "encoder" })
      helpers.push(helper)
      return {
        postMessage: (message) => helper.post(message),
        onMessage: (listener) => void helper.on("message", listener),
        onExit: (listener) => void helper.on("exit", listener)
      }
    }
  })

it.each([
  { when: "goes on with it", isFoundByItself: true },
  { when: "ends with all of it", isFoundByItself: false }
])(
  "keeps sound that the disk didn't take, and $when",
  async ({ isFoundByItself }) => {
    // A plain file now stands where the folder should be, so no sound file can be made beneath it
    // until it is removed.
    rmSync(folder, { recursive: true, maxRetries: 5 })
    writeFileSync(folder, "")
    const onHeldUp = vi.fn<() => void>()
    const session = open({ onHeldUp })
    for (let number = 0; number < 20; number++) session.write("audio_in", number, aFrame(number))
    await vi.waitFor(() => expect(onHeldUp).toHaveBeenCalledOnce(), 5000)
    rmSync(folder)
    // Left alone, the session opens the failed side again after its delay of three seconds.
    // Otherwise `finalize` comes first and has to open it itself.
    if (isFoundByItself) {
      await vi.waitFor(() => expect(readdirSync(folder)).toContain("audio_in.ogg"), 15_000)
    }
    // Only the side that was given frames is listed.
    expect(await session.finalize()).toMatchObject([{ channel: "audio_in", endedAtSeconds: 2 }])
  },
  30_000
)

it("has the sound of a disk that stays full, and brings it there once there is room", async () => {
  rmSync(folder, { recursive: true, maxRetries: 5 })
  writeFileSync(folder, "")
  const unwritten = new UnwrittenSound(() => true)
  const session = open({ onUnwritten: (...end) => unwritten.keep(...end) })
  for (let number = 0; number < 20; number++) session.write("audio_in", number, aFrame(number))
  // The obstacle is still there, so the end of the file comes back through `onUnwritten` instead
  // of reaching the disk.
  await session.finalize()
  const [{ filePath } = { filePath: "" }] = session.artifacts
  const read = (path: string) =>
    readRecordingArtifactSessionFile({ tempDir: folder, filePath: path })
  // Nothing of the file was written, so its end starts at 0 and is the whole file. `complete` then
  // answers without reading the disk.
  const whole = await unwritten.complete(filePath, read)
  expect(whole.type === "file" && measureOggOpusFile(whole.bytes)?.endedAtSeconds).toBe(2)
  // Writing is tried every 5 seconds and makes the folder anew, so 12 seconds leave time for two
  // tries.
  rmSync(folder)
  await vi.waitFor(async () => expect(await read(filePath)).toEqual(whole), 12_000)

  // The beginning of a second one had room, and a piece of a page behind it.
  writeFileSync(filePath, "begin|pie")
  // The length of 9 less the 4 bytes of the end gives a start of 5: "begin" is kept, and "|pie"
  // gives way to "|end".
  unwritten.keep(filePath, 9, Buffer.from("|end"))
  const completed = await unwritten.complete(filePath, read)
  expect(completed.type === "file" && completed.bytes.toString()).toBe("begin|end")
  unwritten.stop()
}, 20_000)

// No process ever answers "written", so the deaths in a row are never set back to 0. The sixth
// comes after about 2.5 seconds, is one more than the limit, and calls `onHeldUp`. From then on a
// start follows every 15 seconds or so: six starts in the first 5 seconds, and four more in the
// next 60.
it("looks for an encoder again, however often it has died, and says that sound waits", () => {
  vi.useFakeTimers()
  const onHeldUp = vi.fn<() => void>()
  let starts = 0
  const session = new RecordingArtifactSession({
    folder,
    libraryPath,
    onHeldUp,
    openChannel: () => ({
      postMessage: () => {},
      onMessage: () => {},
      onExit: (listener) => void setTimeout(listener, ++starts)
    })
  })
  vi.advanceTimersByTime(5000)
  const atFirst = starts
  expect(onHeldUp).toHaveBeenCalledOnce()
  vi.advanceTimersByTime(60_000)
  expect(starts).toBeGreaterThan(atFirst + 2)
  // The session is over before `discard` first waits, so no later timer starts another encoder.
  void session.discard("over")
  vi.useRealTimers()
})

it("knows how long pages get before they are written", () => {
  // Lengths at the edges of Ogg's segments of 255 bytes: an empty packet still takes one entry in
  // the page's table, 255 takes two and 510 takes three. The fifth packet leaves the last page
  // half full.
  const packets = [0, 255, 300, 510, 100].map((length) => new Uint8Array(length))
  const page = { headerType: 0, granulePosition: 0, serialNumber: 1, sequenceNumber: 0 }
  const pages = [packets.slice(0, 2), packets.slice(2, 4), packets.slice(4)]
  const written = pages.map((content) => buildOggPage({ ...page, packets: content }))
  expect(measureOggPages({ packets, packetsPerPage: 2 })).toBe(Buffer.concat(written).length)
})

/** Another tone each second, so that lost and doubled sound shows. */
function aFrame(number: number): Uint8Array {
  const second = Math.floor(number / 10)
  // Time is counted from the start of the recording, not of the frame, so the wave runs on
  // smoothly from one frame to the next within a second.
  const samples = Int16Array.from({ length: FRAME_SAMPLES }, (_, index) => {
    const time = (number * FRAME_SAMPLES + index) / 16_000
    return 9000 * Math.sin(2 * Math.PI * (300 + 50 * (second % 12)) * time)
  })
  return new Uint8Array(samples.buffer)
}

it("keeps every second, though its encoder dies again and again", async () => {
  const session = open()
  for (let number = 0; number < 120; number++) {
    session.write("audio_in", number, aFrame(number))
    // The others were away for two seconds.
    if (number < 40 || number >= 60) session.write("audio_out", number, aFrame(number))
    // After frames 29, 59, 89 and 119. The next process has to be there before it can be killed,
    // and the pause gives it a while to work on the files.
    if (number % 30 === 29) {
      await vi.waitFor(() => expect(helpers).toHaveLength((number + 1) / 30), 5000)
      await pause(300)
      process.kill(helpers.at(-1)!.pid!, "SIGKILL")
    }
  }
  // The fourth process was killed just before, so this request may reach nobody. It is sent again
  // once the next process has opened the files.
  const files = await session.finalize()
  expect(files.map(({ channel, endedAtSeconds }) => [channel, endedAtSeconds])).toEqual([
    ["audio_in", 12],
    ["audio_out", 12]
  ])
  await vi.waitFor(() => expect(helpers.filter(isRunning)).toEqual([]), 5000)
  for (const { channel } of files) {
    const path = join(folder, `${channel}.ogg`)
    const bytes = readFileSync(path)
    expect(measureOggOpusFile(bytes)?.endedAtSeconds).toBe(12)
    const samples = decodeOggOpus(bytes)
    expect(samples.length).toBe(12 * 16_000)
    const heard = Array.from({ length: 12 }, (_, second) => findTone(samples, second))
    // Frames 40 to 59 were left out, which are seconds 4 and 5.
    const isGone = (second: number) => channel === "audio_out" && (second === 4 || second === 5)
    expect(heard).toEqual(
      Array.from({ length: 12 }, (_, second) => (isGone(second) ? 0 : 300 + 50 * second))
    )
  }
})

/** In the middle of a second, by how often the wave goes through zero. */
function findTone(samples: Int16Array, second: number): number {
  // The edges of a second are left out, since the tone changes there.
  const middle = samples.subarray((second + 0.3) * 16_000, (second + 0.7) * 16_000)
  if (middle.every((sample) => Math.abs(sample) < 300)) return 0
  let crossings = 0
  // Only the way up counts, which happens once in each wave.
  for (let index = 1; index < middle.length; index++) {
    if (middle[index - 1]! < 0 && middle[index]! >= 0) crossings += 1
  }
  // 300 Hz gives about 120 crossings in 0.4 seconds. One more or less shifts the result by 2.5 Hz,
  // which rounding to tens takes away.
  return Math.round(crossings / 0.4 / 10) * 10
}

it("reads what a crash has cut, and no file of somebody else", async () => {
  const session = open()
  for (let number = 0; number < 20; number++) session.write("audio_in", number, aFrame(number))
  await session.finalize()
  const path = join(folder, "audio_in.ogg")
  const whole = readFileSync(path)
  truncateSync(path, Math.floor(0.7 * whole.length))
  const read = (filePath: string, maxSizeBytes?: number) =>
    readRecordingArtifactSessionFile({
      tempDir: folder,
      filePath,
      ...(maxSizeBytes !== undefined && { maxSizeBytes })
    })
  const cut = await read(path)
  expect(cut.type === "file" && measureOggOpusFile(cut.bytes)?.endedAtSeconds).toBeCloseTo(0.99)
  expect(measureOggOpusFile(whole.subarray(0, 40))).toBeNull()

  writeFileSync(join(folder, "../other"), "secret")
  // A second hard link, which makes the file that could be read just now a refused one.
  linkSync(path, join(folder, "linked"))
  const refusals = [
    await read(join(folder, "..", "other")),
    await read(join(folder, "gone")),
    await read(folder),
    await read(path),
    await read(join(folder, "audio_out.ogg"), 10)
  ]
  expect(refusals.map((refusal) => refusal.type === "rejected" && refusal.reason)).toEqual([
    "outside_session_folder",
    "missing",
    "outside_session_folder",
    "linked",
    "too_large"
  ])
})
