import { clamp, easeOutBack, evaluateCurve, noise, smoothstep, type Point } from "./maths.ts"
import { colorRollSettings as settings, ROLL_BACK } from "./settings.ts"
import { AVATAR_GRID_EXTENT, AVATAR_GRID_SIZE } from "./voxels.ts"

/** How a figure takes on another colour: cube by cube, and now and then it has to laugh or shakes itself. */
export type ColorVariant = "roll" | "rollTickle" | "rollShake"

/** A forced variant counts once. */
export function pickColorVariant(
  random: () => number,
  forced: { current: ColorVariant | null } = { current: null }
): ColorVariant {
  const { current } = forced
  forced.current = null
  if (current) return current
  const draw = random()
  if (draw < settings.tickleChance) return "rollTickle"
  return draw < settings.tickleChance + settings.shakeChance ? "rollShake" : "roll"
}

/** From the first cube to the last one. */
export const ROLL_SECONDS = settings.rollSpread + settings.rollDuration

export const getGestureTiming = (variant: ColorVariant) =>
  variant === "rollTickle"
    ? { delay: settings.pushDuration + settings.tickle.delay, duration: settings.tickle.duration }
    : variant === "rollShake"
      ? { delay: settings.shake.delay, duration: settings.shake.duration }
      : null

/** Until nothing of it moves any more. */
export function getColorTransitionLength(variant: ColorVariant): number {
  const settled = settings.pushDuration + settings.returnDuration
  const timing = getGestureTiming(variant)
  if (!timing) return Math.max(ROLL_SECONDS, settled)
  const { delay, duration } = timing
  const { life } = settings.particles[variant]
  return Math.max(ROLL_SECONDS, settled, delay + duration, delay + 0.55 * duration + life)
}

/** The figure leans forward before its colour rolls, is pushed back, and returns. */
export function getColorPush(elapsed: number): number {
  const { eyeLead, pushDuration, pushAnticipation, pushAnticipationOverlap } = settings
  const leanEnd = Math.min(eyeLead * pushAnticipationOverlap, pushDuration)
  const isLeaning = elapsed > -eyeLead && elapsed < leanEnd
  const leanPart = (elapsed + eyeLead) / (eyeLead + leanEnd)
  const forward = pushAnticipation * AVATAR_GRID_SIZE
  const lean = isLeaning ? forward * Math.sin(leanPart * Math.PI) ** 2 : 0
  if (elapsed <= 0) return -lean
  const distance = settings.pushDistance * AVATAR_GRID_SIZE
  if (elapsed < pushDuration) {
    return distance * evaluateCurve(settings.pushCurve, elapsed / pushDuration) - lean
  }
  const back = (elapsed - pushDuration) / settings.returnDuration
  if (back >= 1) return 0
  const returned = evaluateCurve(settings.returnCurve, back)
  return distance * (1 - easeOutBack(returned, settings.returnOvershoot))
}

/** It turns aside while it changes. */
export function getColorTurn(elapsed: number, length: number): number {
  const { turnTurn, turnCurve } = settings
  if (elapsed <= 0 || elapsed >= length) return 0
  const turnIn = Math.min(settings.turnIn, length / 2)
  const outStart = Math.max(length - settings.turnOut, turnIn)
  if (elapsed < turnIn) return turnTurn * evaluateCurve(turnCurve, elapsed / turnIn)
  if (elapsed < outStart) return turnTurn
  return turnTurn * (1 - evaluateCurve(turnCurve, (elapsed - outStart) / (length - outStart)))
}

/** How far a cube has rolled, from 0 to 1. Those at the bottom begin. */
export function getCubeRollTime(cube: Readonly<Point>, elapsed: number, salt: number): number {
  const height = (cube.y + AVATAR_GRID_EXTENT) / AVATAR_GRID_SIZE
  const delay = settings.rollSpread * (0.75 * height + 0.25 * noise({ ...cube, z: 0 }, salt))
  return clamp((elapsed - delay) / settings.rollDuration)
}

/** A cube tips over its lower edge. Gives the angle about the x axis, and writes where its middle goes. */
export function getRollOffset(progress: number, out: Point): number {
  const angle = (-Math.PI / 2) * progress
  const pivot = { y: -0.5, z: ROLL_BACK.z / 2 }
  const cos = Math.cos(angle)
  const sin = Math.sin(angle)
  out.x = 0
  out.y = pivot.y - pivot.y * cos + pivot.z * sin
  out.z = pivot.z - pivot.y * sin - pivot.z * cos
  return angle
}

function getTickleStrength(elapsed: number): number {
  const { duration, attack, calm, giggles, giggleDepth } = settings.tickle
  const part = elapsed / duration
  if (part <= 0 || part >= 1) return 0
  const envelope = smoothstep(part, 0, attack) * (1 - smoothstep(part, calm, 1))
  return envelope * (1 - giggleDepth + giggleDepth * Math.sin(Math.PI * giggles * part) ** 2)
}

/** What the whole body does besides. */
export interface BodyGesture {
  roll: number
  yaw: number
  shimmy: number
  squash: number
  /** How strongly each cube joins in. */
  strength: number
}

/** Writes the gesture at a time since the transition's start. */
export function getColorGesture(variant: ColorVariant, elapsed: number, out: BodyGesture): void {
  out.roll = out.yaw = out.shimmy = out.squash = out.strength = 0
  const timing = getGestureTiming(variant)
  const local = elapsed - (timing?.delay ?? 0)
  if (!timing || local <= 0 || local >= timing.duration) return
  if (variant === "rollTickle") {
    const { speed, wiggleTurn, twistTurn, shimmy, squash } = settings.tickle
    const strength = getTickleStrength(local)
    const phase = 2 * Math.PI * speed * local
    out.strength = strength
    out.roll = wiggleTurn * strength * Math.sin(phase)
    out.yaw = twistTurn * strength * Math.sin(0.73 * phase + 1.3)
    out.shimmy = shimmy * strength * Math.sin(1.31 * phase + 0.4)
    out.squash = squash * strength * Math.sin(1.9 * phase)
    return
  }
  const { speed, yawTurn } = settings.shake
  const decay = (1 - local / timing.duration) ** 2
  const swing = Math.sin(2 * Math.PI * speed * local)
  out.yaw = yawTurn * decay * swing
  out.strength = decay * Math.abs(swing)
}

/** Adds what one cube does in a gesture. In a shake those behind fly outwards. */
export function addGestureOffset(
  variant: ColorVariant,
  strength: number,
  cube: Readonly<Point>,
  draw: number,
  isInFront: boolean,
  out: Point
): void {
  if (strength === 0) return
  if (variant === "rollTickle") {
    out.z += (draw - 0.5) * settings.tickle.jitter * strength
    return
  }
  const distance = Math.hypot(cube.x, cube.y)
  if (isInFront || distance === 0) return
  const reach = Math.min(distance / AVATAR_GRID_EXTENT, 1) * (0.6 + 0.4 * draw)
  const fling = (settings.shake.fling * strength * reach) / distance
  out.x += cube.x * fling
  out.y += cube.y * fling
}

/** A small cube that flies off. */
export interface ColorParticle {
  readonly origin: Readonly<Point>
  readonly direction: Readonly<Point>
  readonly delay: number
  readonly speedScale: number
  /** In turns, and in turns a second. */
  readonly spinStart: number
  readonly spin: number
}

/** Writes where it is and gives its size: before its time and after its life, none. */
export function sampleColorParticle(
  variant: ColorVariant,
  { origin, direction, delay, speedScale }: ColorParticle,
  elapsed: number,
  out: Point
): number {
  const { speed, size, life, gravity } = settings.particles[variant]
  const local = elapsed - delay
  const isAlive = local > 0 && local < life
  const way = isAlive ? speed * speedScale * local : 0
  out.x = origin.x + direction.x * way
  out.y = origin.y + direction.y * way - (isAlive ? 0.5 * gravity * local ** 2 : 0)
  out.z = origin.z + direction.z * way
  if (!isAlive) return 0
  const part = local / life
  return part < 0.75 ? size : size * (1 - ((part - 0.75) / 0.25) ** 2)
}
