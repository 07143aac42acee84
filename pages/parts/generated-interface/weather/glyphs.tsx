/*
 * Draws the weather icons, all hidden from screen readers. Rain, snow and storm are built on the
 * cloud and lay details over it, placed relative to its size. Movement comes from class names,
 * which are added only when the animation flag is set; the delays here spread out the start of
 * each detail.
 */
import type { ReactNode } from "react"
import {
  cn,
  IconBolt,
  IconBrightnessIncrease,
  IconCloud,
  IconFog
} from "../../../base/design-system/index.ts"

interface GlyphProps {
  readonly isAnimated?: boolean | undefined
}

const size = "40px"
/** Filled, or it would be brown on a light page. */
const yellow = "text-basic-yellow [--icon-fill:var(--bg-basic-yellow-accent)]"

export function SunGlyph({ isAnimated = true }: GlyphProps) {
  return (
    <IconBrightnessIncrease
      aria-hidden
      size={size}
      className={cn(yellow, isAnimated && "weather-sun")}
    />
  )
}

/**
 * Takes the animation flag like the others but stays still, as does the fog.
 */
export function CloudGlyph({
  tone = "text-muted"
}: GlyphProps & { readonly tone?: string | undefined }) {
  return <IconCloud aria-hidden size={size} className={tone} />
}

export function FogGlyph() {
  return <IconFog aria-hidden size={size} className="text-muted" />
}

/**
 * The bolt is sized by the cloud's box: it starts at 65% of the height and is 75% high, so it
 * hangs 40% below. Unlike the sun, rain and snow, this one rests unless told to move.
 */
export function StormGlyph({ isAnimated = false }: GlyphProps) {
  return (
    <span aria-hidden className={cn("relative inline-block", isAnimated && "weather-drift")}>
      <CloudGlyph />
      <IconBolt
        size="100%"
        className={cn("absolute start-[15%] top-[65%] h-[75%] w-[70%]", yellow)}
      />
    </span>
  )
}

/** A line, and when it begins to fall, in seconds. */
const RAIN_STREAKS = [
  { x1: 8, y1: 21, x2: 7, y2: 25, delay: 0 },
  { x1: 14, y1: 22, x2: 13, y2: 26, delay: 0.35 },
  { x1: 20, y1: 21, x2: 19, y2: 25, delay: 0.7 }
]

/**
 * The flakes share height and radius, so only the place across and the delay are listed.
 */
const SNOW_FLAKES = [
  { cx: 7, delay: 0 },
  { cx: 13, delay: 0.5 },
  { cx: 19, delay: 1 }
]

/**
 * The delay is split off first, so that only coordinates are spread onto the SVG line.
 */
export function RainGlyph({ isAnimated = true }: GlyphProps) {
  return (
    <WithDetails>
      {RAIN_STREAKS.map(({ delay, ...streak }) => (
        <line
          key={streak.x1}
          {...streak}
          stroke="currentColor"
          strokeWidth={2.6}
          strokeLinecap="round"
          className={cn("text-basic-blue", isAnimated && "weather-streak")}
          style={{ animationDelay: `${delay}s` }}
        />
      ))}
    </WithDetails>
  )
}

export function SnowGlyph({ isAnimated = true }: GlyphProps) {
  return (
    <WithDetails>
      {SNOW_FLAKES.map(({ cx, delay }) => (
        <circle
          key={cx}
          cx={cx}
          cy={23.5}
          r={1.4}
          fill="currentColor"
          className={cn("text-basic-blue", isAnimated && "weather-flake-detail")}
          style={{ animationDelay: `${delay}s` }}
        />
      ))}
    </WithDetails>
  )
}

/** A cloud with something that falls from it. */
function WithDetails({ children }: { readonly children: ReactNode }) {
  // The drawing is 26 units wide. At 40px a unit is about 1.5px, so a streak from y = 21 begins
  // some 32px down.
  return (
    <span aria-hidden className="relative inline-block">
      <CloudGlyph />
      <svg viewBox="0 0 26 30" className="absolute inset-x-0 top-0 w-full overflow-visible">
        {children}
      </svg>
    </span>
  )
}
