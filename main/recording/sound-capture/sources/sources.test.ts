/*
 * Checks how helper output is parsed and how the timing rules decide, without a real helper or
 * real waiting. Clocks are plain variables that the tests move by hand, so minutes pass in a short
 * loop. The watchdog tests share one setup, which fakes the helper, collects what was told and
 * steps the time.
 */
import { describe, expect, it } from "vitest"
import {
  createAudioRecordReader,
  encodeAudioRecords,
  type AudioRecord
} from "#shared/desktop/recording/audioHelper.ts"
import { CaptureWatchdog } from "./CaptureWatchdog.ts"
import { createDropoutWatch } from "./createDropoutWatch.ts"
import { HandoverJudge } from "./HandoverJudge.ts"
import { createEventLineReader, parseProbeResult } from "./helperOutput.ts"

const can = { ok: true, supportsSystemAudio: true, supportsNativeCapture: true }

it.each([
  { output: JSON.stringify(can), available: true, error: null },
  { output: "", available: false, error: null },
  {
    output: JSON.stringify({ ...can, supportsNativeCapture: "true" }),
    available: false,
    error: null
  },
  { output: '{"ok":false,"error":"No server"}\n', available: false, error: "No server" },
  { output: "[]", available: false, error: "Invalid probe output" },
  { output: "Killed", available: false, error: "Invalid probe output: Killed" }
])("reads the probe $output", ({ output, ...result }) => {
  expect(parseProbeResult(output)).toEqual(result)
})

it("reads events and sound in pieces of any size", () => {
  const events: unknown[] = []
  const readEvents = createEventLineReader((event) => events.push(event))
  const text = '{"type":"started","device":"Desk","extra":1}\nno JSON\n{"type":"error","code":5}\n'
  // Pieces of seven characters end in the middle of lines, so the reader has to keep the rest for
  // the next call.
  for (let index = 0; index < text.length; index += 7) readEvents(text.slice(index, index + 7))
  expect(events).toEqual([{ type: "started", device: "Desk" }, { type: "error" }])

  const records: AudioRecord[] = [
    { stream: "mic", capturedAt: 12.5, pcm: Uint8Array.of(1, 2, 3, 4) },
    { stream: "system", capturedAt: 1e9, pcm: Uint8Array.of(5, 6) }
  ]
  for (const size of [1, 19, 100]) {
    const read: AudioRecord[] = []
    const readRecords = createAudioRecordReader((record) => read.push(record))
    const bytes = encodeAudioRecords(records)
    for (let index = 0; index < bytes.length; index += size) {
      readRecords(bytes.slice(index, index + size))
    }
    expect(read).toEqual(records)
  }
})

it("restarts the speakers' sound on macOS after long zeros, and not for ever", () => {
  let now = 0
  const counts: number[] = []
  const watch = createDropoutWatch({ now: () => now, onDropout: (count) => counts.push(count) })
  const stayQuiet = (): void => {
    for (const end = now + 600_000; now < end; now += 1000) watch.recordChunk(true)
  }
  // Zeros before the first sound are no dropout, however long they last.
  stayQuiet()
  expect(counts).toEqual([])
  watch.recordChunk(false)
  // Ten minutes of zeros would allow 19 restarts at one per 30 seconds; the limit ends them after
  // three.
  stayQuiet()
  expect(counts).toEqual([1, 2, 3])
})

it("uses one of two sources for the speakers: the helper, unless only the other one hears them", () => {
  let now = 0
  const judge = new HandoverJudge(() => now)
  expect(judge.judgeLoopback(true)).toBe("wait")
  expect(judge.judgeHelper(false)).toBe("wait")
  // The loopback has been heard since 0 and the helper never, so 3000 ms just reach the limit.
  now += 3000
  expect(judge.judgeLoopback(true)).toBe("takeover")
  judge.reset()
  expect(judge.judgeLoopback(false)).toBe("wait")
  // Even a silent loopback counts as present, so the helper's first sound dismisses it, and the
  // second has nothing left to dismiss.
  expect(judge.judgeHelper(true)).toBe("dismiss")
  expect(judge.judgeHelper(true)).toBe("wait")
})

/** Over a helper that can be started, or not. */
async function watch(canStart: boolean, canGiveUp = true) {
  let now = 0
  const told: string[] = []
  const watchdog = new CaptureWatchdog({
    now: () => now,
    onInterrupted: ({ reason, recovering }) =>
      told.push(recovering ? `${reason}, restarting` : reason),
    onMicMissing: () => {},
    onMicBack: () => {},
    canGiveUp: () => canGiveUp
  })
  let starts = 0
  watchdog.start({
    stop: () => Promise.resolve(),
    start: () => {
      starts += 1
      return canStart ? Promise.resolve() : Promise.reject(new Error("No device"))
    }
  })
  const pass = async (seconds: number, meanwhile = (): void => {}): Promise<void> => {
    for (const end = now + seconds * 1000; now < end; now += 500) {
      meanwhile()
      watchdog.tick()
      // A restart awaits the helper's stop and start. This turn of the event loop lets it finish
      // before the clock moves on.
      await new Promise(setImmediate)
    }
  }
  return { watchdog, told, pass, countStarts: () => starts }
}

describe("the watchdog", () => {
  it("starts a helper again that gives no sign of life", async () => {
    const { watchdog, told, pass, countStarts } = await watch(true)
    await pass(60, () => watchdog.noteAlive())
    expect(told).toEqual([])
    // The last sign came at 59.5 s, so the stall is noticed at 64.5 s, which leaves ticks for the
    // delayed restart.
    await pass(6)
    expect(told).toEqual(["stalled, restarting"])
    expect(countStarts()).toBe(1)
  })

  it("gives up after some attempts, where somebody else goes on", async () => {
    const { told, pass, countStarts } = await watch(false)
    // The stall leads to the first start, and three failures to one more each. The fourth failure
    // finds the count at its limit, and no restart is planned.
    await pass(120)
    expect(told.at(-1)).toBe("capture_failed")
    expect(countStarts()).toBe(4)
  })

  it("never gives up a microphone", async () => {
    const { told, pass, countStarts } = await watch(false, false)
    await pass(300)
    expect(told.at(-1)).toBe("capture_failed, restarting")
    expect(countStarts()).toBeGreaterThan(20)
  })

  it("tells once that the others have gone quiet", async () => {
    const { watchdog, told, pass } = await watch(true)
    watchdog.recordSystemChunk(true)
    // Silent chunks still prove the helper alive, so no stall is told. Quiet is told after 180 s
    // and then not again until something audible comes.
    await pass(900, () => watchdog.recordSystemChunk(false))
    expect(told).toEqual(["gone_quiet"])
  })
})
