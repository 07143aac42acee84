import type { ComponentType } from "react"
import type { IconProps } from "./Icon.tsx"

/** An icon as a prop: `icon={IconPlus}`. Any component that takes a `className` will do. */
export type IconComponent = ComponentType<IconProps>
