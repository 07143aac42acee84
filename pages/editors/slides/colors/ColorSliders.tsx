/*
 * Draws three tracks for one colour: an area for saturation and brightness, and lines for hue and
 * opacity. The component holds no state: each move, by pointer or key, becomes a place from 0 to
 * 1, is turned into a new colour and goes to the caller, whose next value moves the thumbs.
 */
import type { CSSProperties, KeyboardEvent, ReactNode } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import { dragHandlers, within } from "./dragHandlers.ts"
import { hexOf, type Hsva } from "./hsva.ts"

interface ColorSlidersProps {
  readonly hsva: Hsva
  readonly onChange: (hsva: Hsva) => void
}

/** Of the whole way. With Shift ten times that. */
const STEP = 0.01

/** How far a key moves a thumb; null for other keys. */
function stepOf({ key, shiftKey }: KeyboardEvent): readonly [x: number, y: number] | null {
  // One press moves a thumb by 0.01, or by 0.1 with Shift.
  const step = shiftKey ? 10 * STEP : STEP
  const steps: Readonly<Record<string, readonly [number, number]>> = {
    ArrowLeft: [-step, 0],
    ArrowRight: [step, 0],
    ArrowUp: [0, -step],
    ArrowDown: [0, step]
  }
  // Null lets Tab and the like pass through the track untouched.
  return steps[key] ?? null
}

/** Where a colour of one's own is looked for. Colours lie the same way round in all languages. */
export function ColorSliders({ hsva, onChange }: ColorSlidersProps) {
  const t = useTranslations("SlideColors")
  const { h, s, v, a } = hsva
  // The hue at its strongest, for the right edge of the area and the thumb on the hue line. It
  // does not change with saturation or brightness.
  const pure = `#${hexOf({ h, s: 1, v: 1, a: 1 })}`
  const opaque = `#${hexOf(hsva)}`
  return (
    <div dir="ltr" className="flex flex-col gap-2.5">
      <ColorTrack
        label={t("shade")}
        value={Math.round(s * 100)}
        valueText={t("shade_value", { saturation: s, brightness: v })}
        className="h-28"
        background={`linear-gradient(to top, #000, transparent), linear-gradient(to right, #fff, ${pure})`}
        x={s}
        y={1 - v}
        onMove={(x, y) => onChange({ ...hsva, s: x, v: 1 - y })}
      >
        <Thumb color={opaque} style={{ left: `${s * 100}%`, top: `${(1 - v) * 100}%` }} />
      </ColorTrack>
      <ColorTrack
        label={t("hue")}
        value={Math.round(h / 3.6)}
        valueText={t("hue_value", { degrees: Math.round(h) })}
        className="h-3"
        background="linear-gradient(to right, #f00, #ff0, #0f0, #0ff, #00f, #f0f, #f00)"
        x={h / 360}
        // The far end is red again; there a thumb would jump back to the start.
        onMove={(x) => onChange({ ...hsva, h: Math.min(x * 360, 359.9) })}
      >
        <Thumb color={pure} style={{ left: `${h / 3.6}%`, top: "50%" }} />
      </ColorTrack>
      <ColorTrack
        label={t("opacity")}
        value={Math.round(a * 100)}
        className="h-3"
        background={`linear-gradient(to right, transparent, ${opaque}), repeating-conic-gradient(#ccc 0 25%, #fff 0 50%) 0 0 / 8px 8px`}
        x={a}
        onMove={(x) => onChange({ ...hsva, a: Math.round(x * 100) / 100 })}
      >
        <Thumb color={opaque} style={{ left: `${a * 100}%`, top: "50%" }} />
      </ColorTrack>
    </div>
  )
}

interface ColorTrackProps {
  readonly label: string
  /** In percent, for screen readers. */
  readonly value: number
  readonly valueText?: string
  readonly className: string
  readonly background: string
  /**
   * From 0 at the left to 1 at the right. A hue of 180 lies at 0.5; the right arrow makes that
   * 0.51, a hue of 183.6.
   */
  readonly x: number
  /** Only areas go up and down, too. */
  readonly y?: number
  /**
   * Tracks without a y ignore the second number.
   */
  readonly onMove: (x: number, y: number) => void
  readonly children: ReactNode
}

function ColorTrack({
  label,
  value,
  valueText = `${value} %`,
  className,
  background,
  x,
  y,
  onMove,
  children
}: ColorTrackProps) {
  // Up is a step of -0.01 in y. A line subtracts it, so 0.5 becomes 0.51. In the area y falls, and
  // as brightness is 1 - y, the colour gets brighter.
  const pressKey = (event: KeyboardEvent): void => {
    const step = stepOf(event)
    if (!step) return
    // Arrow keys would otherwise scroll what is around the track as well.
    event.preventDefault()
    // A single track goes up where the arrow does.
    if (y === undefined) onMove(within(x + step[0] - step[1]), 0)
    else onMove(within(x + step[0]), within(y + step[1]))
  }
  return (
    <div
      role="slider"
      tabIndex={0}
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={value}
      aria-valuetext={valueText}
      className={`relative touch-none rounded-control inset-ring inset-ring-darker ${className}`}
      style={{ background }}
      onKeyDown={pressKey}
      {...dragHandlers(onMove)}
    >
      {children}
    </div>
  )
}

interface ThumbProps {
  readonly color: string
  readonly style: CSSProperties
}

/**
 * Lets presses through to the track beneath, and is shifted by half its size, so its middle marks
 * the value.
 */
const Thumb = ({ color, style }: ThumbProps) => (
  <span
    className="pointer-events-none absolute size-4 -translate-1/2 rounded-full border-2 border-[white] shadow-control ring-1 ring-control"
    style={{ background: color, ...style }}
  />
)
