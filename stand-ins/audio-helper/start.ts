/*
 * Plays the audio helper as a process of its own, with a scene file for what there is to hear and
 * what goes wrong. The mode picks one job: answer a probe and exit, capture sound, or report
 * microphones. While capturing, sound leaves on stdout and events leave on stderr as lines of
 * JSON. The scene is read again at each tick, so a fault can set in midway.
 */
import { readFileSync } from "node:fs"
import {
  encodeAudioRecords,
  MICROPHONE_UNAVAILABLE,
  MICROPHONES_UNSUPPORTED,
  type AudioHelperMode,
  type AudioRecord,
  type CaptureOptions,
  type HelperEvent
} from "#shared/desktop/recording/audioHelper.ts"
import { SAMPLE_RATE } from "#shared/records/meetings/audioChannels.ts"
import { followScene } from "./readScene.ts"

const INTERVAL_MS = 100
/**
 * Two bytes a sample: a rate of 16000 would give 32 bytes. It has to be a whole number, as it is
 * used for offsets into the sound.
 */
const BYTES_PER_MS = (2 * SAMPLE_RATE) / 1000

// The app adds the last two to the command that `OSKA_AUDIO_HELPER` names.
const [scenePath = "", mode, options = ""] = process.argv.slice(2)
const readScene = followScene(scenePath)

// Empty handlers keep these signals from ending the process; the close of its input does that.
process.on("SIGTERM", () => {})
process.on("SIGINT", () => {})
process.on("SIGHUP", () => {})
// Once the reader is gone a write fails, and without a listener that error would be thrown.
process.stdout.on("error", () => process.exit())
// Without resume nobody would read the input, and its end would go unnoticed.
process.stdin.resume().on("close", () => {
  if (readScene().fault !== "stubborn") process.stdout.end(() => process.exit())
})

run(mode as AudioHelperMode)

function run(asked: AudioHelperMode): void {
  switch (asked) {
    case "probe":
      // Exits only in the callback, when the answer has been written.
      process.stdout.write(probe(), () => process.exit())
      break
    case "capture":
      capture(JSON.parse(options) as CaptureOptions)
      break
    case "microphones":
      tellMicrophones()
      break
    default:
      asked satisfies never
  }
}

function probe(): string {
  const { fault } = readScene()
  if (fault === "probe-silent") return ""
  if (fault === "probe-garbage") return "Segmentation fault"
  if (fault === "probe-unavailable") return JSON.stringify({ ok: false, error: "No loopback" })
  return JSON.stringify({ ok: true, supportsSystemAudio: true, supportsNativeCapture: true })
}

function capture({ micDeviceName, systemAudio }: CaptureOptions): void {
  const { fault, mic, system } = readScene()
  if (fault === "no-microphone") fail(MICROPHONE_UNAVAILABLE)
  if (fault === "no-system-audio" && systemAudio) fail("system_audio_unavailable")
  const sounds = { mic: load(mic), system: load(system) }
  const startedAt = now()
  // Where the last records ended. Each tick goes on from there, so a late timer leaves neither gap
  // nor overlap: after ticks at 103 and 204 ms the second holds 101 ms.
  let toldMs = 0
  tell({ type: "started", device: micDeviceName ?? "Built-in microphone" })
  setInterval(() => {
    const scene = readScene()
    const untilMs = Math.floor(now() - startedAt)
    const listen = (stream: AudioRecord["stream"]): AudioRecord => {
      const pcm = new Uint8Array((untilMs - toldMs) * BYTES_PER_MS)
      // The array starts out as zeros and subarray stops at the end of the file, so what is
      // missing stays silence.
      pcm.set(sounds[stream].subarray(toldMs * BYTES_PER_MS, untilMs * BYTES_PER_MS))
      return { stream, capturedAt: startedAt + toldMs, pcm }
    }
    const records = [
      ...(scene.fault === "microphone-missing" ? [] : [listen("mic")]),
      ...(scene.fault === "system-audio-missing" || !systemAudio ? [] : [listen("system")])
    ]
    // Moves on even when a fault holds the records back: that time isn't made up for later.
    toldMs = untilMs
    if (scene.fault === "dead") process.exit(1)
    if (scene.fault === "chatty") process.stderr.write("opening the device\n")
    if (scene.fault === "garbage") process.stdout.write("This is no sound at all.")
    else if (scene.fault !== "stalled") process.stdout.write(encodeAudioRecords(records))
  }, INTERVAL_MS)
}

function tellMicrophones(): void {
  let told = ""
  const report = (): void => {
    const { fault, microphones = { apps: [], microphones: [] } } = readScene()
    const text = fault === "no-reports" ? MICROPHONES_UNSUPPORTED : JSON.stringify(microphones)
    // Only a change is told, though the scene is read at every tick.
    if (text !== told) console.log(text)
    told = text
  }
  setInterval(report, INTERVAL_MS)
  // The first report comes at once instead of after an interval.
  report()
}

function fail(code: string): never {
  tell({ type: "error", code, message: "There is nothing to listen to" })
  process.exit(1)
}

function tell(event: HelperEvent): void {
  process.stderr.write(`${JSON.stringify(event)}\n`)
}

function load(path: string | undefined): Uint8Array {
  return path ? readFileSync(path) : new Uint8Array()
}

function now(): number {
  // A clock that never runs backwards, in nanoseconds: 2500000 of them become 2.5 ms.
  return Number(process.hrtime.bigint()) / 1e6
}
