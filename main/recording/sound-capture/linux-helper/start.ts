/*
 * Runs one job in a process of its own, picked by the first argument. A probe answers once and
 * ends, capturing sends sound to stdout and events to stderr, and watching microphones prints a
 * line of JSON for each change. The last two end when stdin closes, because the usual signals are
 * ignored.
 */
import type {
  AudioHelperMode,
  CaptureOptions,
  HelperEvent
} from "#shared/desktop/recording/audioHelper.ts"
import { readLines } from "../readLines.ts"
import { Capture } from "./Capture.ts"
import { followMicrophones } from "./followMicrophones.ts"
import { chooseMonitor, readSoundServer } from "./soundServer.ts"

const [mode, options = ""] = process.argv.slice(2)

// At the end of a session every process is told to go. This one goes with the app, which still has sound to save.
process.on("SIGTERM", () => {})
process.on("SIGINT", () => {})
process.on("SIGHUP", () => {})
// The app that reads is gone.
process.stdout.on("error", () => process.exit())
// Events that nobody reads are lost, but the sound still goes out through stdout.
process.stderr.on("error", () => {})

await run(mode as AudioHelperMode)

async function run(asked: AudioHelperMode): Promise<void> {
  switch (asked) {
    case "probe":
      console.log(JSON.stringify(await probe()))
      break
    case "capture":
      await capture(JSON.parse(options) as CaptureOptions)
      break
    case "microphones":
      // A paused stdin would never report its end, so it is read though nothing is expected.
      process.stdin.resume().on("close", () => process.exit())
      followMicrophones(process.ppid, (report) => console.log(JSON.stringify(report)))
      break
    default:
      // A new mode without a case fails the type check. An unknown one at run time ends with code
      // 1.
      asked satisfies never
      process.exitCode = 1
  }
}

async function probe() {
  try {
    const supportsSystemAudio = chooseMonitor(await readSoundServer()) !== null
    return { ok: true, supportsSystemAudio, supportsNativeCapture: true }
  } catch (error) {
    return { ok: false, error: (error as Error).message }
  }
}

async function capture(captureOptions: CaptureOptions): Promise<void> {
  const running = new Capture(captureOptions, tell)
  process.stdin
    .setEncoding("utf8")
    .on(
      "data",
      readLines((line) => running.changeMicrophone(JSON.parse(line) as string | null))
    )
    .on("close", () => {
      running.stop()
      // Exits only once stdout has passed on the last sound, which stop() has just written.
      process.stdout.end(() => process.exit())
    })
  try {
    await running.start()
  } catch (error) {
    const { code, message } = error as Error & { readonly code?: unknown }
    running.stop()
    tell({ type: "error", message, ...(typeof code === "string" ? { code } : {}) })
    process.exit(1)
  }
}

function tell(event: HelperEvent): void {
  process.stderr.write(`${JSON.stringify(event)}\n`)
}
