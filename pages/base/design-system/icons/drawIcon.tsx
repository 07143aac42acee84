import { Icon, type IconProps } from "./Icon.tsx"

/** Path data of an icon's layers, from back to front. */
interface Drawing {
  /** Lines that a style may colour apart. A chosen item fills the closed ones. */
  readonly accent?: string
  readonly lines?: string
  /** Points ("M12 16h0") of the accent layer, three units wide. In `lines` they are two wide. */
  readonly dots?: string
  readonly solid?: string
  readonly followsText?: boolean
}

export const line = {
  fill: "none",
  stroke: "currentColor",
  strokeWidth: "2",
  strokeLinecap: "square",
  strokeMiterlimit: "10"
} as const
export const accentLine = { ...line, "data-color": "color-2" } as const
export const solid = { fill: "currentColor", "data-stroke": "none" } as const

/**
 * Makes the component of an icon.
 *
 * Lines are two units wide and run from 4 to 20 in a frame of 24. On a whole number that 3 does not
 * divide (4, 5, 7, 8, 10 …) they are sharp at 16 and at 24 pixels.
 * @__NO_SIDE_EFFECTS__
 */
export function drawIcon(drawing: Drawing) {
  return function DrawnIcon(props: IconProps) {
    return (
      <Icon followsText={drawing.followsText} {...props}>
        {drawing.accent && <path {...accentLine} d={drawing.accent} />}
        {drawing.lines && <path {...line} d={drawing.lines} />}
        {drawing.dots && <path {...accentLine} strokeWidth="3" d={drawing.dots} />}
        {drawing.solid && <path {...solid} d={drawing.solid} />}
      </Icon>
    )
  }
}
