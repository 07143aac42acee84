/*
 * Checks the player with an output that only keeps the samples it gets. The tests feed in bytes,
 * let the start of the output settle, and then report the playback time by hand, so stalls and
 * endings come at exact moments. What the player tells its owner and the closing of the output
 * land in one list, which shows their order.
 */
import { expect, it } from "vitest"
import { createStreamingAudioPlayer, STALL_MARGIN_SEC } from "./createStreamingAudioPlayer.ts"
import type { AudioOutputOptions } from "./openWorkletOutput.ts"

/**
 * Keeps the sums easy: 0.1 seconds are 100 samples, or 200 bytes.
 */
const SAMPLE_RATE = 1000
const sound = (seconds: number) => new Uint8Array(2 * seconds * SAMPLE_RATE)
/**
 * A timer fires after the promises that are already settled, so the output has started or failed
 * by then.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve))

/** A player whose output plays when the test says so. */
function openPlayer({ speed = 1, start = async () => {} } = {}) {
  const told: string[] = []
  const played: number[] = []
  let output: AudioOutputOptions | undefined
  const player = createStreamingAudioPlayer({
    sampleRate: SAMPLE_RATE,
    speed,
    openOutput: (options) => {
      output = options
      return {
        start,
        play: (samples) => played.push(...samples),
        setSpeed: () => {},
        setPaused: () => {},
        close: () => told.push("closed")
      }
    },
    onStalling: () => told.push("stalling"),
    onReady: () => told.push("ready"),
    onEnded: () => told.push("ended"),
    onError: (error) => told.push(String(error))
  })
  return {
    player,
    told,
    played,
    // Has no effect until the player has opened its output.
    reportTime: (inputTime: number) => output?.onInputTimeUpdate(inputTime)
  }
}

it("reads samples that come in two halves", async () => {
  const { player, played } = openPlayer()
  // The bytes 0 and 0x40 make 0x4000, and 16384 / 32768 is 0.5. The third byte waits for 0xc0,
  // which makes -0.5, and the 7 is left without a partner.
  player.append(new Uint8Array([0, 0x40, 0]))
  player.append(new Uint8Array([0xc0, 7]))
  expect(player.finish()).toBe(0.002)
  // Needs no settling: finish opens the output and hands over the samples within the same call.
  expect(played).toEqual([0.5, -0.5])
})

it("plays what has come, says when it has to wait, and ends with the last sound", async () => {
  const { player, told, played, reportTime } = openPlayer()
  player.append(sound(0.1))
  // 0.1 seconds are less than the 0.4 that must be there before playback begins.
  expect(played).toHaveLength(0)
  player.append(sound(0.9))
  await settle()
  expect(played).toHaveLength(1000)
  reportTime(0.5)
  // With 1 second handed over, the stall begins at 1 - 0.15 = 0.85. The report of 0.95 is still
  // within it and must not tell it twice.
  reportTime(0.9)
  reportTime(0.95)
  player.append(sound(1))
  // 2 seconds are there now, so the limit has moved to 1.85 and playback is ready again.
  reportTime(1)
  expect(player.finish()).toBe(2)
  // The end counts from 2 - 0.05 = 1.95, so 1.94 is too early and 1.96 is enough. The report of 2
  // comes after the end and changes nothing.
  reportTime(1.94)
  expect(told).toEqual(["stalling", "ready"])
  reportTime(1.96)
  reportTime(2)
  expect(told).toEqual(["stalling", "ready", "closed", "ended"])
})

it("looks further ahead when it plays faster", async () => {
  const { player, told, reportTime } = openPlayer({ speed: 2 })
  player.append(sound(1))
  await settle()
  // At speed 2 the margin doubles to 0.3 seconds, so the limit is 0.7. The first report is 0.685,
  // the second 0.715.
  reportTime(1 - 2.1 * STALL_MARGIN_SEC)
  expect(told).toEqual([])
  reportTime(1 - 1.9 * STALL_MARGIN_SEC)
  expect(told).toEqual(["stalling"])
})

it("says nothing while it is paused", async () => {
  const { player, told, reportTime } = openPlayer()
  player.append(sound(1))
  await settle()
  player.setPaused(true)
  reportTime(1)
  expect(told).toEqual([])
})

it("fails once when nothing has come", () => {
  const { player, told } = openPlayer()
  expect([player.finish(), player.finish()]).toEqual([0, 0])
  // There is no "closed" here, since no output was opened for an empty sound.
  expect(told).toEqual(["Error: No audio data received"])
})

// What others throw may be no error.
const start = () => Promise.reject("no device")

it("fails when no sound can come out, and stays silent once it was stopped", async () => {
  const { player, told } = openPlayer({ start })
  player.append(sound(0.1))
  expect(player.finish()).toBe(0.1)
  await settle()
  // The output is closed before the owner hears of the error, and the thrown string arrives as an
  // Error.
  expect(told).toEqual(["closed", "Error: no device"])
  const other = openPlayer({ start })
  other.player.append(sound(1))
  // Stops while the start is still under way, so its rejection comes to a stopped player and is
  // not told.
  other.player.stop()
  await settle()
  expect(other.told).toEqual(["closed"])
})
