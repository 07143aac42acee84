import { createElement, type ComponentProps } from "react"
import type { IconComponent } from "../../../base/design-system/index.ts"
import { getCanvaCategoryIcon } from "../parts/getCanvaCategoryIcon.ts"

interface CanvaCategoryIconProps extends ComponentProps<IconComponent> {
  /** The type of the document, as the service names it. */
  readonly category: string
}

export function CanvaCategoryIcon({ category, ...iconProps }: CanvaCategoryIconProps) {
  return createElement(getCanvaCategoryIcon(category), iconProps)
}
