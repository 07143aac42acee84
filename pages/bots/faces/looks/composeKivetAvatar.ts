/*
 * Turns a look, a state and a frame number into what has to be drawn: a tile of the atlas, its
 * vertical shift, and a badge as vector paths. The pose settles shape, theme and expression, whose
 * places in their lists give column and row. Body and badge can move apart, since the badge isn't
 * part of the tile. The motion table also feeds the style sheet, so the frames drawn and the
 * keyframes agree in number and order.
 */
import type { ChonkState } from "../states/chonkState.ts"
import type { Accessory, Coat, KivetLook } from "./looks.ts"
import { ACCESSORIES, COATS, EXPRESSIONS, STATE_ICONS, type StateIcon } from "./pixels.ts"
import { kivetAvatarTheme, THEME_ORDER, type AvatarTheme, type ColourWay } from "./themes.ts"

/** In avatar units: a pixel of the drawing is one. */
export const KIVET_AVATAR_VIEWBOX = 16

export type Expression = keyof typeof EXPRESSIONS
/**
 * Their order is that of the rows within one theme of the atlas.
 */
export const FACE_EXPRESSIONS = Object.keys(EXPRESSIONS) as readonly Expression[]

export type AvatarShape = `${Coat} ${Accessory}`
/**
 * All accessories of the first coat come first, then those of the second: a column is the coat's
 * place times the number of accessories, plus the accessory's place.
 */
export const AVATAR_SHAPES = Object.keys(COATS).flatMap((coat) =>
  Object.keys(ACCESSORIES).map((accessory) => `${coat} ${accessory}`)
) as readonly AvatarShape[]

interface Frame {
  readonly durationMs: number
  /** How much lower the bot stands, and its badge. */
  readonly body?: number
  /**
   * In avatar pixels, like the body's; negative values raise it.
   */
  readonly badge?: number
}

export interface Motion {
  readonly frames: readonly Frame[]
  readonly loop: boolean
}

/**
 * Also stands in for a frame number out of range. Its zero duration does no harm to the
 * percentages, as motions of one frame get no keyframes.
 */
const SETTLED_FRAME: Frame = { durationMs: 0 }
const still: Motion = { frames: [SETTLED_FRAME], loop: false }

/**
 * The last frame of done has no shift, so the bot stands settled when its 480 ms are over.
 */
export const KIVET_AVATAR_MOTION: Readonly<Record<ChonkState, Motion>> = {
  working: {
    loop: true,
    frames: [{ durationMs: 320 }, { durationMs: 320, body: 1, badge: 1 }]
  },
  needs: {
    loop: true,
    frames: [{ durationMs: 900 }, { durationMs: 300, badge: -1 }]
  },
  asleep: {
    loop: true,
    frames: [{ durationMs: 1600 }, { durationMs: 1600, body: 0.5, badge: -0.5 }]
  },
  done: {
    loop: false,
    frames: [
      { durationMs: 120 },
      { durationMs: 120, body: -1, badge: -1 },
      { durationMs: 120, body: -1, badge: -1 },
      { durationMs: 120 }
    ]
  },
  blocked: still,
  idle: still,
  draft: still,
  unavailable: still
}
export const KIVET_AVATAR_STATES = Object.keys(KIVET_AVATAR_MOTION) as readonly ChonkState[]

const faces: Readonly<
  Record<ChonkState, { readonly expression: Expression; readonly badge?: keyof typeof STATE_ICONS }>
> = {
  needs: { expression: "asks", badge: "needs" },
  blocked: { expression: "stuck", badge: "blocked" },
  working: { expression: "busy" },
  asleep: { expression: "asleep", badge: "asleep" },
  idle: { expression: "calm" },
  done: { expression: "glad", badge: "done" },
  draft: { expression: "curious", badge: "draft" },
  unavailable: { expression: "away" }
}

export interface Pose {
  readonly shape: AvatarShape
  readonly theme: ColourWay
  readonly expression: Expression
  readonly badge?: keyof typeof STATE_ICONS
}

/** Whoever can't be reached has no colour. */
export const kivetAvatarPoseOf = (
  { coat, accessory, way }: KivetLook,
  state: ChonkState
): Pose => ({
  ...faces[state],
  shape: `${coat} ${accessory}`,
  theme: state === "unavailable" ? "grey" : way
})

/** All pixels of one colour. */
export interface BadgeLayer {
  readonly color: string
  /** As path data, in avatar units. */
  readonly path: string
}

/** Which tile of the atlas is shown, and what lies over it. */
export interface ComposedAvatar {
  readonly column: number
  readonly row: number
  /** As a part of the avatar's height. */
  readonly offsetY: number
  readonly badge: readonly BadgeLayer[]
}

export function composeKivetAvatar(
  look: KivetLook,
  state: ChonkState,
  frameIndex = 0
): ComposedAvatar {
  const { shape, theme, expression, badge } = kivetAvatarPoseOf(look, state)
  const frame = KIVET_AVATAR_MOTION[state].frames[frameIndex] ?? SETTLED_FRAME
  return {
    column: AVATAR_SHAPES.indexOf(shape),
    row:
      THEME_ORDER.indexOf(theme) * FACE_EXPRESSIONS.length + FACE_EXPRESSIONS.indexOf(expression),
    offsetY: (frame.body ?? 0) / KIVET_AVATAR_VIEWBOX,
    badge: badge ? badgeLayers(STATE_ICONS[badge], kivetAvatarTheme(theme), frame.badge ?? 0) : []
  }
}

/** Its pixels are half as large as the avatar's own. */
export function badgeLayers(
  { left, top, rows }: StateIcon,
  { fill, outline }: AvatarTheme,
  offsetY: number
): readonly BadgeLayer[] {
  // The expression needs its g flag, or matchAll throws.
  const pathOf = (run: RegExp): string =>
    rows
      .flatMap((row, y) =>
        Array.from(row.matchAll(run), ({ 0: { length }, index }) => {
          // With left 0, top 2 and a shift of 1, a run at index 2 of the first row starts at x =
          // 11 + 2 * 0.5 = 12 and y = 1 + 2 * 0.5 + 1 = 3.
          const x = 11 + (left + index) * 0.5
          return `M${x} ${1 + (top + y) * 0.5 + offsetY}h${length * 0.5}v0.5h${length * -0.5}z`
        })
      )
      .join("")
  return [
    { color: outline, path: pathOf(/o+/g) },
    { color: fill, path: pathOf(/f+/g) }
  ]
}
