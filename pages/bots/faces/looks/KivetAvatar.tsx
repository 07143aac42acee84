/*
 * Draws a bot as a row of frames, each a tile of the shared atlas with a badge over it where the
 * state has one, inside a window one frame wide. The outer span sets the font size and everything
 * within is measured in em, so one number scales tile, badge and shift together. The state picks
 * the motion; the look, or else the bot's id and seed, picks the tile. Tiles and strip show
 * nothing useful until the page's style sheet is adopted.
 */
import type { CSSProperties } from "react"
import { cn } from "../../../base/design-system/index.ts"
import type { ChonkState } from "../states/chonkState.ts"
import {
  adoptAvatarStyles,
  HOP_CLASS_NAME,
  STRIP_CLASS_NAME,
  stripAnimation,
  TILE_CLASS_NAME
} from "./avatarStyles.ts"
import {
  composeKivetAvatar,
  KIVET_AVATAR_MOTION,
  KIVET_AVATAR_VIEWBOX
} from "./composeKivetAvatar.ts"
import { kivetAvatarLook, type KivetLook } from "./looks.ts"

/** Multiples of sixteen stay sharp on every screen. */
const sizes = { tab: 16, row: 24, "inbox-card": 32, hover: 48, header: 64, portrait: 112 } as const

export interface KivetAvatarProps {
  readonly botId: string
  /** Read out. Empty where the name stands beside it. */
  readonly name: string
  readonly size: keyof typeof sizes
  /**
   * Counts only where no look is given.
   */
  readonly seed?: number
  readonly look?: KivetLook | null | undefined
  readonly state: ChonkState
  readonly isStill?: boolean
  readonly className?: string
}

/** The face of a bot: who it is, and how it is doing. */
export function KivetAvatar({
  botId,
  name,
  size,
  seed,
  look,
  state,
  isStill = false,
  className
}: KivetAvatarProps) {
  // Runs in each render, but after the first call on the page it returns at once.
  adoptAvatarStyles()
  const worn = look ?? kivetAvatarLook(botId, seed)
  const motion = KIVET_AVATAR_MOTION[state]
  // States with one frame have no keyframes in the style sheet, so they get no animation either.
  const moves = !isStill && motion.frames.length > 1
  const frames = moves ? motion.frames : motion.frames.slice(0, 1)
  return (
    <span
      {...(name === "" ? { "aria-hidden": true } : { role: "img", "aria-label": name })}
      data-state={state}
      className={cn("inline-block size-[1em] shrink-0 leading-none", HOP_CLASS_NAME, className)}
      style={{ fontSize: sizes[size] }}
    >
      {/* The strip runs from left to right, whichever way its user reads. */}
      <span dir="ltr" className="block size-[1em] overflow-x-clip">
        <span
          className={cn("flex w-max", STRIP_CLASS_NAME)}
          style={moves ? stripAnimation(botId, state, motion) : undefined}
        >
          {frames.map((_, place) => (
            // Frames have no identity but their place.
            // oxlint-disable-next-line react/no-array-index-key
            <AvatarFrame key={place} look={worn} state={state} place={place} />
          ))}
        </span>
      </span>
    </span>
  )
}

function AvatarFrame({
  look,
  state,
  place
}: {
  readonly look: KivetLook
  readonly state: ChonkState
  readonly place: number
}) {
  const { column, row, offsetY, badge } = composeKivetAvatar(look, state, place)
  // Column 3 and row 9 give -3em -9em. A body lowered by one pixel gives 0.0625em, which is 7 px
  // of a 112 px portrait.
  const tile: CSSProperties = {
    backgroundPosition: `-${column}em -${row}em`,
    translate: `0 ${offsetY}em`
  }
  return (
    <span className="relative block size-[1em]">
      <span className={cn("block size-[1em]", TILE_CLASS_NAME)} style={tile} />
      {badge.length > 0 && (
        <svg
          viewBox={`0 0 ${KIVET_AVATAR_VIEWBOX} ${KIVET_AVATAR_VIEWBOX}`}
          shapeRendering="crispEdges"
          aria-hidden
          className="absolute inset-0 size-[1em] overflow-visible"
        >
          {badge.map(({ color, path }) => (
            <path key={color} fill={color} d={path} />
          ))}
        </svg>
      )}
    </span>
  )
}
