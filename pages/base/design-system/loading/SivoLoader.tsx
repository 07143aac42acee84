/*
 * Draws a round progress indicator as an SVG: a full ring with an arc on top. Without a `value`
 * the arc has a fixed length and the whole picture spins; with one, the arc's length shows the
 * percentage and nothing spins. Size and colours are looked up in the two tables above the
 * component, whose keys are also the allowed prop values.
 */
import type { SVGProps } from "react"
import { cn } from "../kit/cn.ts"
import { useUiTranslations } from "../texts/useUiTranslations.ts"

const sizeClasses = { xs: "size-3.5", sm: "size-4", default: "size-5", lg: "size-8" }

/** The ring, and the arc that runs on it. */
const loaderVariantColorMap = {
  default: { track: "var(--bg-badge-gray)", active: "var(--text-placeholder)" },
  currentColor: {
    track: "color-mix(in oklab, currentColor 25%, transparent)",
    active: "currentColor"
  },
  danger: { track: "var(--bg-badge-red)", active: "var(--bg-basic-red-strong)" },
  warning: { track: "var(--bg-badge-orange)", active: "var(--bg-basic-orange-strong)" },
  success: { track: "var(--bg-badge-green)", active: "var(--bg-basic-green-strong)" },
  info: { track: "var(--bg-badge-blue)", active: "var(--bg-basic-blue-strong)" },
  brand: { track: "var(--brand-200)", active: "var(--brand-500)" }
}

/**
 * `children` is left out because the component draws its own circles.
 */
export interface SivoLoaderProps extends Omit<SVGProps<SVGSVGElement>, "children"> {
  readonly size?: keyof typeof sizeClasses | undefined
  readonly variant?: keyof typeof loaderVariantColorMap | undefined
  /** A percentage. Without one the arc runs round without end. */
  readonly value?: number | undefined
}

export function SivoLoader({
  size = "default",
  variant = "default",
  value,
  className,
  ...svgProps
}: SivoLoaderProps) {
  const t = useUiTranslations("Ui.components.loader")
  const { track, active } = loaderVariantColorMap[variant]
  // Values outside the range are clamped: 130 becomes 100 and -5 becomes 0. The 70 is just the
  // arc's length while spinning, so it is kept out of `aria-valuenow`.
  const percent = value === undefined ? 70 : Math.min(100, Math.max(0, value))
  // `pathLength` makes the circle 100 units long, so a value of 40 gives the dash "40 100": 40
  // units drawn, the rest blank. The rotation by -90 degrees starts the arc at the top. `svgProps`
  // come after the role and label, so a caller can replace those.
  return (
    <svg
      viewBox="0 0 24 24"
      role="progressbar"
      aria-label={t("label")}
      aria-valuenow={value === undefined ? undefined : percent}
      {...svgProps}
      className={cn(
        "shrink-0 fill-none stroke-2",
        // The brand's scale is the same in both themes: in the dark the ring would outshine the arc.
        "dark:[--brand-200:var(--brand-800)] dark:[--brand-500:var(--brand-300)]",
        sizeClasses[size],
        value === undefined && "animate-spin",
        className
      )}
    >
      <circle cx="12" cy="12" r="8" stroke={track} />
      {percent > 0 && (
        <circle
          cx="12"
          cy="12"
          r="8"
          stroke={active}
          pathLength="100"
          strokeDasharray={`${percent} 100`}
          transform="rotate(-90 12 12)"
          className="transition-[stroke-dasharray] duration-base"
        />
      )}
    </svg>
  )
}
