import type { AnimatedTile } from "./animatedTiles.ts"

/** Moved and scaled, and never laid out: a meeting may last for hours. */
const MEETING_PILL_ANIMATED_TILE_TRANSITION = "transition-[translate,scale] duration-700"
/** In pixels, before it is scaled. */
const DRAWN_SIZE = 16

/** Takes its first place at once, and glides to each next one. */
export const MeetingPillAnimatedTile = ({
  x,
  y,
  width,
  height
}: Pick<AnimatedTile, "x" | "y" | "width" | "height">) => (
  <span
    className={`pointer-events-none absolute top-0 left-0 origin-top-left bg-basic-green-accent opacity-50 ${MEETING_PILL_ANIMATED_TILE_TRANSITION}`}
    style={{
      width: DRAWN_SIZE,
      height: DRAWN_SIZE,
      translate: `${x}px ${y}px`,
      scale: `${width / DRAWN_SIZE} ${height / DRAWN_SIZE}`
    }}
  />
)
