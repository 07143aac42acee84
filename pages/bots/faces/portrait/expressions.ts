import { clamp, lerp, sampleKeys, smoothstep, type Point } from "./maths.ts"
import {
  BLINK,
  detachSettings,
  EYE_EMOTE_SPIN,
  EYE_REOPEN,
  LISTENING_TIMING,
  SLEEPY_TIMING
} from "./settings.ts"

/** How far the figure's back has come off, and how far that has turned: from 0 to 1. */
export function getListeningState(time: number) {
  const { detachStart, detachEnd, reattachStart, reattachEnd } = LISTENING_TIMING
  const { rotateStart, rotateEnd, rotateBackStart, rotateBackEnd } = LISTENING_TIMING
  return {
    separation:
      smoothstep(time, detachStart, detachEnd) * (1 - smoothstep(time, reattachStart, reattachEnd)),
    rotation:
      smoothstep(time, rotateStart, rotateEnd) *
      (1 - smoothstep(time, rotateBackStart, rotateBackEnd))
  }
}

/** Cubes trail the more, the farther behind they are. */
export function getDetachWeight(
  { x, y, z }: Readonly<Point>,
  trailing: Readonly<Point>,
  force = 0
): number {
  const { rigidZone, forceSpread, falloff, falloffCurve } = detachSettings
  const behind = x * trailing.x + y * trailing.y + z * trailing.z
  return clamp((behind - rigidZone + forceSpread * force) / falloff) ** falloffCurve
}

/** The eyes droop, try to stay open once more, and close. From 0 for open eyes to 1. */
export function getSleepyEyeClosure(time: number): number {
  const { droopStart, droopEnd, wakeStart, wakeEnd } = SLEEPY_TIMING
  const droop = smoothstep(time, droopStart, droopEnd) * 0.9
  const triesToOpen = lerp(droop, 0.18, smoothstep(time, wakeStart, wakeEnd))
  const { finalCloseStart, finalCloseEnd } = SLEEPY_TIMING
  return lerp(triesToOpen, 1, smoothstep(time, finalCloseStart, finalCloseEnd))
}

/** The eyes of somebody who is glad turn by eighths, the second one a little later. In radians. */
export function getEyeEmoteSpin(since: number, isFirst: boolean): number {
  const { steps, step, hold, stagger } = EYE_EMOTE_SPIN
  const local = since - (isFirst ? 0 : stagger)
  const done = Math.floor(local / (step + hold))
  if (local <= 0 || done >= steps) return 0
  const part = clamp((local - done * (step + hold)) / step)
  return (-Math.PI / 4) * (done + 1 - (1 - part) ** 2)
}

/** Of a single blink, from its start. */
export const getBlink = (since: number): number => sampleKeys(BLINK, since)

/** After a change the eyes open again, and can hardly believe it. */
export function getBlinkLids(since: number): number {
  const { length, blinks, blinkLength } = EYE_REOPEN
  const isShut = blinks.some((start) => since >= start && since < start + blinkLength)
  return since >= 0 && since < length && isShut ? 1 : 0
}
