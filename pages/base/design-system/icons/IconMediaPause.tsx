/*
 * Two filled bars, 4.5 units wide and 3 apart, the second marked `color-2`.
 */
import { solid } from "./drawIcon.tsx"
import { Icon, type IconProps } from "./Icon.tsx"

export function IconMediaPause(props: IconProps) {
  return (
    <Icon {...props}>
      <path {...solid} d="M6 6h4.5v12H6z" />
      <path {...solid} data-color="color-2" d="M13.5 6H18v12h-4.5z" />
    </Icon>
  )
}
