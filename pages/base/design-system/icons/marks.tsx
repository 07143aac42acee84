/*
 * Draws signs of state and emphasis: ticks, crosses, circles with a sign inside, shields, a lock,
 * a bell and pins. The usual recipe gives drawIcon a closed accent outline and puts the sign into
 * lines or solid, which are painted over it. A subpath of no length, such as M12 16h0, still
 * shows, because its square caps make a dot two units wide.
 */
import { accentLine, drawIcon, line } from "./drawIcon.tsx"
import { Icon, type IconProps } from "./Icon.tsx"
import { check, circle, ring } from "./pieces.ts"

export const IconCheck = drawIcon({ lines: "M5 12.5L10 17.5 19 7.5" })
export const IconCircleCheck = drawIcon({ accent: circle, lines: check })
/**
 * The arc runs clockwise the long way round, from 19.7, 10 to 15.5, 4.8. That leaves a gap at the
 * upper right, through which the tick passes out of the circle.
 */
export const IconCircleCheck2 = drawIcon({
  accent: "M8.5 11l3 3L20.5 5",
  lines: "M19.7 10a8 8 0 1 1-4.2-5.2"
})
export const IconOctagonCheck = drawIcon({
  accent: "M8.5 4h7L20 8.5v7L15.5 20h-7L4 15.5v-7z",
  lines: check
})
export const IconCircleXmark = drawIcon({ accent: circle, lines: "M9 9l6 6M15 9l-6 6" })
export const IconCirclePlus = drawIcon({ accent: circle, lines: "M12 8.5v7M8.5 12h7" })
export const IconCircleMinus = drawIcon({ accent: circle, lines: "M8.5 12h7" })
export const IconCircleInfo = drawIcon({ accent: circle, lines: "M12 11.5V16M12 8h0" })
export const IconCircleWarning = drawIcon({ accent: circle, lines: "M12 8v4.5M12 16h0" })
export const IconCircleQuestion = drawIcon({
  accent: circle,
  lines: "M9.5 9.5a2.5 2.5 0 1 1 3.5 2.3l-1 .7M12 16h0"
})
export const IconCircleDots = drawIcon({ accent: circle, lines: "M8.5 12h0M12 12h0M15.5 12h0" })
export const IconCirclePlay = drawIcon({ accent: circle, solid: "M9 7.5v9l7.5-4.5z" })
export const IconCircleLogout = drawIcon({
  accent: "M10 12h8M16.5 8l4 4-4 4",
  lines: "M14.5 4.4a8 8 0 1 0 0 15.2",
  followsText: true
})
export const IconCircleCat = drawIcon({
  accent: circle,
  solid: "M7.5 7l3 2.2h3l3-2.2v6.3a4.5 4.5 0 0 1-9 0z"
})

/**
 * strokeLinecap has to follow the spread of line, or the square caps from there would win.
 */
export function IconCircleBolt(props: IconProps) {
  return (
    <Icon {...props}>
      <path {...accentLine} d={circle} />
      <path {...line} strokeLinecap="round" d="M13 8l-3.5 4.5h5L11 16.5" />
    </Icon>
  )
}

export const IconShapeCircle = drawIcon({ lines: circle })
export const IconCircles = drawIcon({
  accent: ring(9, 12, 5),
  lines: ring(15, 12, 5)
})
export const IconBullseye = drawIcon({
  accent: ring(12, 12, 3.5),
  lines: circle
})
/**
 * The stroke ends 5.5 units across and down from the centre, about 7.8 away, and so runs into the
 * ring of radius 8.
 */
export const IconBan = drawIcon({ lines: `M6.5 6.5l11 11${circle}` })
/**
 * The stem ends at 14, or 15 with its cap; the dot, three units wide, covers 18 to 21.
 */
export const IconAlertWarning = drawIcon({ lines: "M12 4v10", dots: "M12 19.5h0" })
const shield = "M12 3.5l7 2.7V12c0 4-3 7-7 8.5c-4-1.5-7-4.5-7-8.5V6.2z"
export const IconShield = drawIcon({
  accent: shield
})
export const IconShieldCheck = drawIcon({
  accent: shield,
  lines: "M9 12l2.3 2.3L15.5 10"
})
export const IconLock = drawIcon({
  accent: "M5 10h14v10H5z",
  lines: "M8 10V8a4 4 0 0 1 8 0v2M12 14v2"
})
export const IconBell = drawIcon({ lines: "M4 17h16M11 20.5h2M7 17v-7a5 5 0 0 1 10 0v7z" })
export const IconPin = drawIcon({ lines: "M12 14v7M8 4h8v6l2.5 4h-13L8 10z" })
export const IconPin3 = drawIcon({ accent: "M12 20l-5-5.7a6.5 6.5 0 1 1 10 0z", dots: "M12 10h0" })
export const IconFlag7 = drawIcon({ accent: "M5 4h14l-3.5 4.5L19 13H5z", lines: "M5 13v8" })
