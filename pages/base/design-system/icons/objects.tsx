/*
 * Draws things such as devices, tools, weather, globes and diagrams. Nearly all are path data
 * handed to drawIcon; where a drawing needs its own line join, a transform or another order of
 * layers, a component builds the shapes inside Icon itself. Shapes that touch are often split
 * between the layers, so moving a point in accent can mean moving its counterpart in lines.
 */
import { cn } from "../kit/cn.ts"
import { accentLine, drawIcon, line } from "./drawIcon.tsx"
import { Icon, type IconProps } from "./Icon.tsx"
import { circle, ring } from "./pieces.ts"

export const IconCube = drawIcon({
  accent: "M12 3.5l8 4.5v8l-8 4.5L4 16V8z",
  lines: "M5.5 8.5L12 12l6.5-3.5M12 12v7.5"
})
export const IconLightbulb = drawIcon({
  accent: "M9 16c0-2.5-3-3.5-3-7a6 6 0 0 1 12 0c0 3.5-3 4.5-3 7z",
  lines: "M10 20h4"
})
export const IconOffice2 = drawIcon({
  accent: "M10 4h10v16H10z",
  lines: "M10 10H4v10h6M15 8h0M15 12h0M15 16h0"
})
/**
 * The knobs are arcs of radius 2.5 over a gap of 4, so their centres lie 1.5 outside the edge and
 * their tips 4 outside it. That gives 8 - 4 = 4 at the top and 16 + 4 = 20 at the right, the usual
 * limits of a drawing.
 */
export const IconPuzzlePiece = drawIcon({
  lines: "M4 8h4a2.5 2.5 0 1 1 4 0h4v4a2.5 2.5 0 1 1 0 4v4H4z"
})
export const IconSuitcase = drawIcon({ accent: "M4 8h16v11H4z", lines: "M8 8V4h8v4M4 13h16" })
export const IconServer = drawIcon({ accent: "M4 4h16v6H4z", lines: "M4 14h16v6H4zM8 7h0M8 17h0" })
export const IconMonitor = drawIcon({ accent: "M4 5h16v11H4z", lines: "M12 16v3M8 20h8" })
export const IconMonitorDev = drawIcon({
  accent: "M4 4h16v12H4z",
  lines: "M10 8l-2 2 2 2M14 8l2 2-2 2M12 16v3M8 20h8"
})
export const IconLaptop = drawIcon({ accent: "M5 5h14v11H5z", lines: "M3 20h18" })
export const IconKeyboard = drawIcon({
  accent: "M3.5 6.5h17v11h-17z",
  lines: "M7 10h0M11 10h0M15 10h2M8 14h8"
})
export const IconPlug = drawIcon({
  accent: "M5 8h14v5l-3 3H8l-3-3z",
  lines: "M8 4v4M16 4v4M12 16v5"
})
export const IconPresentation = drawIcon({
  accent: "M5 4h14v10H5z",
  lines: "M3 4h18M12 14v3M8 20.5l4-4 4 4"
})
export const IconCloud = drawIcon({
  lines: "M7.5 19a4.5 4.5 0 0 1-.7-8.9 5.5 5.5 0 0 1 10.6 1.1A4 4 0 0 1 16.5 19z"
})

/**
 * The two arcs meet in sharp tips. Bevel joins cut these off flat, where mitred ones could run on
 * as spikes.
 */
export function IconMoon(props: IconProps) {
  return (
    <Icon {...props}>
      <path
        {...line}
        strokeLinejoin="bevel"
        d="M19.5 14.5A8 8 0 1 1 10 4.5a6.5 6.5 0 0 0 9.5 10z"
      />
    </Icon>
  )
}

export const IconBrightnessIncrease = drawIcon({
  accent: ring(12, 12, 4),
  lines: "M12 3v1M12 20v1M3 12h1M20 12h1M5.7 5.7l.6.6M17.7 17.7l.6.6M5.7 18.3l.6-.6M17.7 6.3l.6-.6"
})
export const IconClock = drawIcon({ accent: circle, lines: "M12 8v4.5l3 2" })
export const IconTimer = drawIcon({
  accent: ring(12, 13.5, 6.5),
  lines: "M10 3.5h4M12 11v2.5"
})
export const IconHourglass = drawIcon({
  accent: "M7 20v-3l5-5 5 5v3z",
  lines: "M5 4h14M5 20h14M7 4v3l5 5 5-5V4"
})

/**
 * The circle is painted before the accent seams, the reverse of drawIcon's order. Both turn about
 * 12, 12, the centre of the circle, so the seams still end on its rim after the turn.
 */
export function IconBasketball(props: IconProps) {
  return (
    <Icon {...props}>
      <circle {...line} cx="12" cy="12" r="8" transform="rotate(-30 12 12)" />
      <path
        {...accentLine}
        d="M12 4v16M4 12h16M6.3 6.3c2.5 3.3 2.5 8.1 0 11.4M17.7 6.3c-2.5 3.3-2.5 8.1 0 11.4"
        transform="rotate(-30 12 12)"
      />
    </Icon>
  )
}

export const IconLeaf = drawIcon({
  accent: "M20 4C9 4 5 8 5 13c0 3.5 2.5 6 6 6 5.5 0 9-5 9-15z",
  lines: "M4 20l8-8"
})
export const IconPlane = drawIcon({
  accent:
    "M12 3c-1.2 0-2 1.2-2 3v4l-7 4v2.5l7-2v4L7.5 20.5V21l4.5-1 4.5 1v-.5L14 18.5v-4l7 2V14l-7-4V6c0-1.8-.8-3-2-3z"
})
export const IconForkKnife = drawIcon({
  accent: "M19 20V4c-3 1-4 4-4 9h4",
  lines: "M4 4v5h6V4M7 4v16"
})
export const IconAnchor = drawIcon({
  accent: ring(12, 6, 2.5),
  lines: "M12 8.5V20M8.5 12h7M4 13c0 4.5 3.5 7 8 7s8-2.5 8-7"
})
export const IconDroplet = drawIcon({
  lines: "M12 3.5c4 4.5 6 7.5 6 10.5a6 6 0 0 1-12 0c0-3 2-6 6-10.5z"
})
export const IconGlobe = drawIcon({
  accent: circle,
  lines: "M4 12h16M12 4c-4.5 4.5-4.5 11.5 0 16M12 4c4.5 4.5 4.5 11.5 0 16"
})
export const IconEarth = drawIcon({
  accent: circle,
  lines: "M4.5 9.5H9l2 3-2.5 3V19M19 8h-4l-2-3.5"
})
/**
 * The arc leaves out the lower right quarter, where the pointer stands. Being solid and without a
 * stroke, the pointer can reach 22 and still end there.
 */
export const IconGlobePointer = drawIcon({
  accent: "M12 20a8 8 0 1 1 8-8",
  lines: "M4 12h8M12 4c-4.5 4.5-4.5 11.5 0 16M12 4c2 2 3.1 4 3.4 6",
  solid: "M11.5 11.5l4 10.5 2.2-4.3 4.3-2.2z"
})
/**
 * The walls in lines end at 7.5, 14 and 16.5, 14, the upper corners of the accent shape, which
 * draws the rest of the glass.
 */
export const IconFlask = drawIcon({
  accent: "M7.5 14h9l3 6h-15z",
  lines: "M8 4h8M10 4v5l-2.5 5M14 4v5l2.5 5"
})
export const IconTestTube = drawIcon({
  accent: "M8.5 12.5h8L10 19a2.8 2.8 0 0 1-4-4z",
  lines: "M13.5 4.5l6 6M15 6l-6.5 6.5M18.5 10.5l-2 2"
})
export const IconTemperature2 = drawIcon({
  accent: "M7 13V6a3 3 0 0 1 6 0v7a4.5 4.5 0 1 1-6 0z",
  dots: "M10 16.5h0",
  lines: "M17 5h3M17 10h3"
})
export const IconFog = drawIcon({
  accent: "M7.5 12a2.8 2.8 0 0 1-.5-5.5 4.8 4.8 0 0 1 9.3-.5A3 3 0 0 1 17 12z",
  lines: "M4 16h16M7 20h10"
})
export const IconKey = drawIcon({
  accent: ring(8, 12, 4),
  lines: "M12 12h9M17 12v4"
})
/**
 * The ends of each arc lie 12.8 apart both ways, about 18.1 in a straight line. That is slightly
 * more than twice the radius of 9, so SVG scales the radii up until the arc fits, and two arcs
 * make a whole ellipse.
 */
export const IconAtom = drawIcon({
  accent: "M5.6 5.6a9 3.5 45 1 0 12.8 12.8a9 3.5 45 1 0-12.8-12.8z",
  lines: "M18.4 5.6a9 3.5 135 1 0-12.8 12.8a9 3.5 135 1 0 12.8-12.8zM12 12h0"
})
export const IconBolt = drawIcon({ accent: "M12 4L6 13h5v7l7-10h-6z" })
export const IconCommand = drawIcon({
  accent: "M9 9h6v6H9z",
  lines:
    "M9 9H6.5A2.5 2.5 0 1 1 9 6.5zM15 9V6.5A2.5 2.5 0 1 1 17.5 9zM15 15h2.5a2.5 2.5 0 1 1-2.5 2.5zM9 15v2.5A2.5 2.5 0 1 1 6.5 15z"
})
export const IconConnectedDots3 = drawIcon({
  accent: ring(6.5, 12, 2.5),
  lines: `${ring(17.5, 6.5, 2.5)}${ring(17.5, 17.5, 2.5)}M9.5 10.5l5-2.5M9.5 13.5l5 2.5`
})
export const IconSitemap3 = drawIcon({
  accent: "M9.5 4h5v4.5h-5z",
  lines: "M4 15.5h5V20H4zM15 15.5h5V20h-5zM12 8.5V12M6.5 15.5V12h11v3.5"
})
export const IconBranch = drawIcon({
  accent: "M4 4h6v4.5H4z",
  lines: "M14 15.5h6V20h-6zM7 8.5v9h7"
})
/** What is new and what is gone, as in a list of changes. */
export const IconChanges = drawIcon({ accent: "M12 5v8M8 9h8", lines: "M8 18h8" })
export const IconSparkle = drawIcon({
  accent: "M12 4.5l2.5 5 5 2.5-5 2.5-2.5 5-2.5-5-5-2.5 5-2.5z"
})

export function IconForkSession({ className, ...props }: IconProps) {
  // className is taken out of props, or the spread would replace the merged classes and lose the
  // half turn. Upside down, the single box stands at the bottom and the branches lead up.
  return <IconSitemap3 className={cn("rotate-180", className)} {...props} />
}
