/*
 * Icons for things to do with content, tools and media. Where path strings are enough, `drawIcon`
 * gets them by role: `accent`, `lines`, `dots` or `solid`. Icons that need a shared element,
 * repeated paths or an attribute of their own are components that put their shapes into `Icon` and
 * pass their props on to it. Coordinates are units of the 24 by 24 frame.
 */
import { accentLine, drawIcon, line } from "./drawIcon.tsx"
import { Icon, type IconProps } from "./Icon.tsx"
import { circle, clip, clipboard, ring, square } from "./pieces.ts"

export const IconPlus = drawIcon({ accent: "M5 12h14", lines: "M12 5v14" })
/**
 * The back sheet is only its top and left edges, as the front one would cover the rest.
 */
export const IconCopy = drawIcon({ accent: "M8 8h12v12H8z", lines: "M16 4H4v12" })
/**
 * `IconCopy` with a plus at (14, 14), the middle of the front sheet from 8 to 20.
 */
export const IconDuplicate = drawIcon({
  accent: "M8 8h12v12H8z",
  lines: "M14 12v4M12 14h4M16 4H4v12"
})
export const IconTrash = drawIcon({
  accent: "M5 7h14v13H5z",
  lines: "M4 7h16M8 7V4h8v3M10 11v5M14 11v5"
})
/**
 * Unlike `IconTrash`, the bin tapers, from 13 units wide at the top to 11 at the bottom, and is
 * open below the lid.
 */
export const IconTrash2 = drawIcon({ accent: "M5.5 8l1 12h11l1-12", lines: "M4 7h16M8 7V4h8v3" })
export const IconPencil = drawIcon({ accent: "M4 20l1-5L16 4l4 4L9 19z", lines: "M13 7l4 4" })
export const IconPen = drawIcon({ lines: "M14 5l5 5M4 20l6-6M4 20l2-10 6-3 5 5-3 6z" })
export const IconSquarePen = drawIcon({
  accent: "M10 14v-3l8-8 3 3-8 8z",
  lines: "M12 5H5v14h14v-7"
})
/**
 * Two corners mirrored along the diagonal; they cross at (7, 7) and (17, 17).
 */
export const IconCrop = drawIcon({ accent: "M3 7h14v14", lines: "M7 3v14h14" })
export const IconDownload = drawIcon({ accent: "M4 20h16", lines: "M12 4v9M7 10l5 5 5-5" })
export const IconShare = drawIcon({ accent: "M8 11H5v9h14v-9h-3", lines: "M12 14V5M8 7.5l4-4 4 4" })
export const IconExternalLink = drawIcon({
  accent: "M10 5H5v14h14v-5",
  lines: "M14 4h6v6M19 5l-8 8",
  followsText: true
})
export const IconLink = drawIcon({ accent: "M9 12h6", lines: "M10 7H4v10h6M14 7h6v10h-6" })
export const IconEye = drawIcon({
  accent: ring(12, 12, 2.5),
  lines: "M3 12c2.3-3.7 5.3-5.5 9-5.5s6.7 1.8 9 5.5c-2.3 3.7-5.3 5.5-9 5.5S5.3 15.7 3 12z"
})

/**
 * One element serves all three magnifiers. Their handles start at 15.5, just outside the rim,
 * which at 45 degrees lies at 11 + 6 × 0.71 = 15.2. A change to the circle has to move the handles
 * and the signs inside it too.
 */
const lens = <circle {...accentLine} cx="11" cy="11" r="6" />
export function IconMagnifier(props: IconProps) {
  return (
    <Icon {...props}>
      {lens}
      <path {...line} d="M15.5 15.5L20 20" />
    </Icon>
  )
}

/**
 * The plus runs from 9 to 13 both ways, which centres it on the lens at (11, 11).
 */
export function IconMagnifierPlus(props: IconProps) {
  return (
    <Icon {...props}>
      {lens}
      <path {...line} d="M15.5 15.5L20 20M11 9v4M9 11h4" />
    </Icon>
  )
}

export function IconMagnifierMinus(props: IconProps) {
  return (
    <Icon {...props}>
      {lens}
      <path {...line} d="M15.5 15.5L20 20M9 11h4" />
    </Icon>
  )
}

/**
 * Three corners of a frame; the lens takes the place of the fourth.
 */
export function IconSearchArea(props: IconProps) {
  return (
    <Icon {...props}>
      <circle {...accentLine} cx="14" cy="14" r="4" />
      <path {...line} d="M17 17l3.5 3.5M4 9V4h5M15 4h5v3M4 15v5h3" />
    </Icon>
  )
}

export const IconScan = drawIcon({
  accent: "M4 12h16",
  lines: "M4 8V4h4M16 4h4v4M20 16v4h-4M8 20H4v-4"
})
export const IconBarsFilter = drawIcon({ accent: "M7 12h10", lines: "M4 7h16M10 17h4" })
export const IconDropdownSelect = drawIcon({
  accent: "M4 7h16v10H4z",
  lines: "M11.5 11l2.5 2.5 2.5-2.5"
})
/**
 * Each `h0` draws a line of no length, which shows only through its line cap. Without it the path
 * would merely move and draw nothing.
 */
export const IconDots = drawIcon({ dots: "M6 12h0M12 12h0M18 12h0" })
export const IconDotsVertical = drawIcon({ dots: "M12 6h0M12 12h0M12 18h0" })
export const IconGripDotsVertical = drawIcon({
  dots: "M9 6h0M9 12h0M9 18h0M15 6h0M15 12h0M15 18h0"
})
export const IconMenu = drawIcon({ accent: "M4 12h16", lines: "M4 7h16M4 17h16" })
/**
 * The teeth are a hundredth of a unit long instead of none, which gives each a direction, outward
 * from the centre, for its line cap to follow.
 */
export const IconGear3 = drawIcon({
  accent: ring(12, 12, 5.5),
  dots: "M12 5v-.01M12 19v.01M5 12h-.01M19 12h.01M7 7l-.01-.01M17 17l.01.01M7 17l-.01.01M17 7l.01-.01"
})
/**
 * The tracks stop one unit short of the knobs: the upper one breaks from 12 to 18 around a knob
 * from 13 to 17.
 */
export const IconSliders = drawIcon({
  accent: "M13 5h4v6h-4zM7 13h4v6H7z",
  lines: "M4 8h8M18 8h2M4 16h2M12 16h8"
})
export const IconWrench = drawIcon({
  lines: "M16 4l-3 3v4h4l3-3a5 5 0 0 1-6.5 6L7.5 20 4 16.5l6-6A5 5 0 0 1 16 4z"
})

const pointer = "M4.5 4.5L10 19l2.5-6.5L19 10z"
/** The faint copies firm up the slanted edges, which are pale at small sizes. */
export function IconPointer(props: IconProps) {
  // Three layers at 0.2 add up to 1 - 0.8³, about 0.49, before the full outline goes on top.
  return (
    <Icon {...props}>
      <path {...line} strokeOpacity="0.2" d={pointer} />
      <path {...line} strokeOpacity="0.2" d={pointer} />
      <path {...line} strokeOpacity="0.2" d={pointer} />
      <path {...line} d={pointer} />
    </Icon>
  )
}

export const IconMediaPlay = drawIcon({ solid: "M7.5 4.5v15l12-7.5z" })
export const IconMediaStop = drawIcon({ solid: "M6 6h12v12H6z" })
export const IconMediaRecord = drawIcon({ accent: circle, lines: "M11.5 12h1" })
export const IconSpeaker = drawIcon({
  accent: "M4 9h4l5-4v14l-5-4H4z",
  lines: "M17 9c1.5 2 1.5 4 0 6"
})
export const IconTag = drawIcon({ accent: "M4 4h8l8.5 8.5-8 8L4 12z", dots: "M8.5 8.5h0" })
export const IconTag3 = drawIcon({ accent: "M4 7h11l5 5-5 5H4z", dots: "M14 12h0" })
export const IconPaperclip = drawIcon({
  lines: "M18 9v6.5a5.5 5.5 0 0 1-11 0V7a3.5 3.5 0 0 1 7 0v8.5a1.5 1.5 0 0 1-3 0V9"
})
export const IconClipboard = drawIcon({ accent: clip, lines: clipboard })
export const IconClipboardCheck = drawIcon({
  accent: clip,
  lines: `${clipboard}M8.5 13.5l2.5 2.5 4.5-5`
})
export const IconBoxArchive = drawIcon({ accent: "M4 4h16v4H4z", lines: "M5 8v12h14V8M10 13h4" })

/**
 * A miter limit of 2 flattens corners sharper than 60 degrees, since 1 / sin(30°) = 2, so the tip
 * of the thumb grows no spike. It stands after the spread to win over a limit in `line`.
 */
export function IconThumbsUp(props: IconProps) {
  return (
    <Icon {...props}>
      <path
        {...line}
        strokeMiterlimit="2"
        d="M5 11v9M9 11l3.5-7.5c1.5 0 2.5 1 2.5 2.5v4h5l-1.5 10H9z"
      />
    </Icon>
  )
}

/**
 * `IconThumbsUp` upside down: each y becomes 24 - y, so 11 turns into 13 and 20 into 4. Change
 * both together.
 */
export function IconThumbsDown(props: IconProps) {
  return (
    <Icon {...props}>
      <path
        {...line}
        strokeMiterlimit="2"
        d="M5 13V4M9 13l3.5 7.5c1.5 0 2.5-1 2.5-2.5v-4h5L18.5 4H9z"
      />
    </Icon>
  )
}

export const IconDice5 = drawIcon({
  accent: square,
  lines: "M8 8h0M16 8h0M12 12h0M8 16h0M16 16h0"
})
/**
 * The ring is open at the top, from 7.5 to 16.5, where the accent line comes down.
 */
export const IconPowerOff = drawIcon({ accent: "M12 4v8", lines: "M7.5 6.5a7.5 7.5 0 1 0 9 0" })
export const IconRectLogout = drawIcon({
  accent: "M10 12h8M16 8l4 4-4 4",
  lines: "M13 4H4v16h9",
  followsText: true
})
