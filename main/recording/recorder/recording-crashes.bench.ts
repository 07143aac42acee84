/*
 * Kills a program in each of 200 recordings and reports how many meetings came out faulty and the
 * worst losses of sound and words. The three measurements read the same aftermaths, so the kills
 * happen once, when the first of them asks. The plan of kills depends on nothing but the index,
 * which lets a faulty one be repeated.
 */
import type { Bench } from "#scripts/measure.ts"
import { hasSoundServer, SoundServer } from "../sound-capture/fixtures/SoundServer.ts"
import { buildRecordingPrograms } from "./fixtures/buildRecordingPrograms.ts"
import {
  type Aftermath,
  type Kill,
  killARecording,
  type Victim
} from "./fixtures/killARecording.ts"

const KILL_COUNT = 200
const AT_ONCE = 8
/** Longer than it takes until the first checkpoint. */
const LONGEST_MS = 14_000
/** The service answers slowly enough that each step of the saving is hit. */
const SAVING_MS = 1200
/**
 * The main process stands in every second place, so it is the victim in half of the kills.
 */
const victims: readonly Victim[] = [
  "main process",
  "encoder",
  "main process",
  "audio helper",
  "main process",
  "listener"
]

let aftermaths: Promise<readonly Aftermath[]> | undefined
/**
 * Keeps the promise, not the result, so that a second caller joins a run still under way.
 */
const readAll = (): Promise<readonly Aftermath[]> => (aftermaths ??= killThemAll())
const findWorst = async (read: (aftermath: Aftermath) => number): Promise<number> =>
  Math.max(...(await readAll()).map(read))

export default [
  {
    name: `meetings of ${KILL_COUNT} killed ones that were lost, saved twice or left something behind`,
    measure: async () => (await readAll()).filter(({ faults }) => faults.length > 0).length,
    unit: "meetings",
    limit: 0,
    runs: 1
  },
  {
    name: "most sound that a kill has cost: a page, and the frame on its way",
    measure: () => findWorst(({ missingSound }) => missingSound),
    unit: "s",
    limit: 1.1,
    runs: 1
  },
  {
    name: "most words that a kill has cost: one each second since the last checkpoint",
    measure: () => findWorst(({ missingWords }) => missingWords),
    unit: "words",
    limit: 11,
    runs: 1
  }
] satisfies Bench[]

async function killThemAll(): Promise<readonly Aftermath[]> {
  if (!hasSoundServer) throw new Error("Needs pulseaudio and parec")
  const programs = await buildRecordingPrograms()
  const sound = new SoundServer()
  await sound.start()
  const kills = Array.from({ length: KILL_COUNT }, (_, index) => planKill(index))
  const done: Aftermath[] = []
  const work = async (): Promise<void> => {
    // Eight workers take from one list, from its end. Nothing is awaited between taking a kill and
    // checking it, so no two workers get the same one.
    for (let kill = kills.pop(); kill; kill = kills.pop()) {
      const aftermath = await killARecording(programs, sound.environment, kill)
      done.push(aftermath)
      if (aftermath.faults.length > 0) console.log(kill, aftermath.faults)
    }
  }
  await Promise.all(Array.from({ length: AT_ONCE }, work))
  await sound.stop()
  return done
}

/** Spread evenly over all moments, and the same in each run. */
function planKill(index: number): Kill {
  // The fraction left of index times an irrational step, from 0 up to but not including 1. For
  // index 1 the root of two leaves about 0.414, so the recording lasts about 5,799 ms; the golden
  // ratio leaves 0.618, so the kill comes about 3,584 ms after the start.
  const spread = (step: number): number => (index * step) % 1
  const recordForMs = LONGEST_MS * spread(Math.SQRT2)
  // Three of five kills come after the start, within the recording's length, and two after the
  // stop, within SAVING_MS.
  const after = index % 5 < 3 ? "start" : "stop"
  return {
    victim: victims[index % victims.length]!,
    after,
    delayMs: (after === "start" ? recordForMs : SAVING_MS) * spread((1 + Math.sqrt(5)) / 2),
    recordForMs
  }
}
