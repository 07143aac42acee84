/*
 * Checks the reading of answers with a made-up fetch and player, so that neither network nor
 * loudspeaker is needed. openReadAloud keeps the calls that each player gets and the events that
 * are told, and the tests drive playback by calling the player's callbacks themselves. A player is
 * made asynchronously, so the tests wait for it before they use its callbacks.
 */
import { expect, it, vi } from "vitest"
import type { StreamingAudioPlayerOptions } from "./player/createStreamingAudioPlayer.ts"
import { ReadAloud } from "./ReadAloud.ts"

const first = { chatId: "chat", id: "first", version: 0 }
const second = { ...first, id: "second" }

/** A sound that never ends by itself. */
const aSound = () => new ReadableStream({ start: (sound) => sound.enqueue(new Uint8Array(2)) })

/** Reads with a player that plays what the test says. */
function openReadAloud(status = 200) {
  const players: (Omit<StreamingAudioPlayerOptions, "openOutput"> & { calls: string[] })[] = []
  const readAloud = new ReadAloud({
    fetch: async () => new Response(aSound(), { status }),
    loadPlayer: async () => (options) => {
      const calls: string[] = []
      players.push({ ...options, calls })
      return {
        append: () => calls.push("append"),
        finish: () => 0,
        setPaused: (isPaused) => calls.push(isPaused ? "pause" : "resume"),
        setSpeed: (speed) => calls.push(`speed ${speed}`),
        stop: () => calls.push("stop")
      }
    }
  })
  const told: string[] = []
  readAloud.handleStatusTransition((eventName, { message_id, seconds }) =>
    told.push(`${eventName} ${message_id} ${seconds}`)
  )
  return { readAloud, players, told }
}

const fail = () => {
  throw new Error("Nothing has failed")
}

it("reads one answer at a time, and tells what happens to it", async () => {
  const { readAloud, players, told } = openReadAloud()
  const status = () => readAloud.getState()?.status
  readAloud.start(first, fail)
  expect(status()).toBe("loading")
  await vi.waitFor(() => expect(players[0]?.calls).toEqual(["append"]))
  players[0]?.onPositionUpdate?.(3)
  expect(status()).toBe("playing")
  players[0]?.onStalling?.()
  // The position moves on during the stall, yet the status stays at loading: only onReady brings
  // the sound back here.
  players[0]?.onPositionUpdate?.(3.2)
  expect(status()).toBe("loading")
  players[0]?.onReady?.()
  readAloud.pause()
  readAloud.setSpeed(1.5)
  readAloud.resume()
  // No stop is called before this: starting the second answer has to stop the first player and
  // tell of it.
  readAloud.start(second, fail)
  expect(players[0]?.calls).toEqual(["append", "pause", "speed 1.5", "resume", "stop"])
  // The second player is made with the speed chosen during the first reading, so it needs no call
  // of setSpeed.
  await vi.waitFor(() => expect(players[1]?.speed).toBe(1.5))
  // A late report from the player that was stopped must not end the second reading.
  players[0]?.onEnded?.()
  expect(readAloud.getState()?.message).toBe(second)
  players[1]?.onEnded?.()
  expect(readAloud.getState()).toBeNull()
  expect(told).toEqual([
    "message.read_aloud.started first 0",
    "message.read_aloud.paused first 3",
    "message.read_aloud.resumed first 3",
    "message.read_aloud.stopped first 3",
    "message.read_aloud.started second 0",
    "message.read_aloud.ended second 0"
  ])
})

it("stays silent when it was paused before any sound came", async () => {
  const { readAloud, players } = openReadAloud()
  readAloud.start(first, fail)
  readAloud.pause()
  // The order matters: a player that arrives during the pause is paused before it gets its first
  // bytes.
  await vi.waitFor(() => expect(players[0]?.calls).toEqual(["pause", "append"]))
})

it("says once that the service does not speak", async () => {
  const { readAloud, told } = openReadAloud(503)
  const onFailure = vi.fn()
  readAloud.start(first, onFailure)
  await vi.waitFor(() => expect(onFailure).toHaveBeenCalledTimes(1))
  expect(readAloud.getState()).toBeNull()
  // The failure is told while the message is still known, though the state is null by now.
  expect(told.at(-1)).toBe("message.read_aloud.failed first 0")
})
