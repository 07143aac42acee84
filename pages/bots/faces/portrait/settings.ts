import { softCurve, type Keys } from "./maths.ts"

/** All times are seconds, all lengths are cubes, all angles in names with `Turn` are radians. */
const degrees = (angle: number): number => (angle * Math.PI) / 180

export const LOOK_SPRING = { frequency: 9 } as const
/** While the figure is glad. */
export const POP_SPRING = { frequency: 14, damping: 0.45 } as const

/** Cubes tip over backwards. */
export const ROLL_BACK = { x: 0, y: 0, z: -1 } as const

export const colorRollSettings = {
  eyeLead: 0.22,
  pushDuration: 0.24,
  pushDistance: 0.14,
  pushAnticipation: 0.05,
  pushAnticipationOverlap: 0.5,
  pushCurve: softCurve(0.5),
  returnDuration: 0.7,
  returnCurve: softCurve(0.4),
  returnOvershoot: 1.4,
  turnTurn: degrees(16),
  turnIn: 0.35,
  turnOut: 0.5,
  turnCurve: softCurve(1),
  /** Of one cube. */
  rollDuration: 0.4,
  /** Between the first cube and the last one. */
  rollSpread: 0.55,
  tickleChance: 0.25,
  shakeChance: 0.2,
  tickle: {
    delay: 0.15,
    duration: 1.3,
    attack: 0.15,
    calm: 0.7,
    giggles: 4,
    giggleDepth: 0.6,
    speed: 6,
    wiggleTurn: degrees(5),
    twistTurn: degrees(7),
    shimmy: 0.35,
    squash: 0.05,
    jitter: 0.25
  },
  shake: { delay: 0.35, duration: 1, speed: 5, yawTurn: degrees(24), fling: 1.3 },
  particles: {
    roll: { count: 0, speed: 0, size: 0, life: 1, gravity: 0 },
    rollTickle: { count: 8, speed: 9, size: 0.5, life: 0.9, gravity: 16 },
    rollShake: { count: 16, speed: 14, size: 0.7, life: 1.1, gravity: 22 }
  }
} as const

export const LISTENING_TIMING = {
  detachStart: 0,
  detachEnd: 0.3,
  reattachStart: 0.9,
  reattachEnd: 1.3,
  rotateStart: 0.15,
  rotateEnd: 0.5,
  rotateBackStart: 0.8,
  rotateBackEnd: 1.25
} as const
/** How far the back comes off, and how far it turns meanwhile. */
export const LISTENING_REACH = { distance: 1.6, turn: degrees(14) } as const

export const detachSettings = {
  /** What lies this far behind the middle stays with the front. */
  rigidZone: -1,
  forceSpread: 1,
  falloff: 3,
  falloffCurve: 1.5
} as const

export const SLEEPY_TIMING = {
  droopStart: 0,
  droopEnd: 1.2,
  wakeStart: 1.5,
  wakeEnd: 1.8,
  finalCloseStart: 2.2,
  finalCloseEnd: 3
} as const

export const EYE_EMOTE_SPIN = { steps: 8, step: 0.09, hold: 0.04, stagger: 0.06 } as const

/** Two quick blinks when the eyes open again. */
export const EYE_REOPEN = { length: 0.6, blinks: [0, 0.28], blinkLength: 0.12 } as const
/** How far the lids are down in a blink. */
export const BLINK: Keys = [
  [0, 0],
  [0.06, 1],
  [0.1, 1],
  [0.2, 0]
]
/** From one blink to the next, at least and at most. */
export const BLINK_EVERY = [8, 20] as const

export const MORPH = {
  duration: 1.5,
  /** The figure winds up before its slices turn. */
  anticipation: { end: 0.2, turn: degrees(12), windShare: 0.7 },
  twists: { start: 0.16, end: 1 },
  /** Between one slice and the next. */
  rowDelay: 0.045,
  curve: softCurve(0.8)
} as const

export const STATE_ICON_FRAME = { size: 11, bottom: 0 } as const
export const STATE_ICON_BUILD = {
  sliceDelay: 0.05,
  sliceTime: 0.45,
  sliceCurve: softCurve(0.7),
  appearTime: 0.15,
  outSliceTime: 0.3
} as const
