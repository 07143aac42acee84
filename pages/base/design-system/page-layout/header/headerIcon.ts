import {
  cloneElement,
  createElement,
  isValidElement,
  type ComponentType,
  type ReactElement
} from "react"
import { IconTag } from "../../icons/actions.tsx"
import { cn } from "../../kit/cn.ts"

interface GraphicProps {
  readonly className?: string | undefined
  readonly "aria-hidden"?: boolean | undefined
}

/** What may stand before a title: a component, an element of the caller's own, or nothing. */
export type HeaderGraphic = ComponentType<GraphicProps> | ReactElement<GraphicProps> | null

/** No icon given means the default one, `null` means none. */
function renderIcon(icon: HeaderGraphic | undefined, className: string): ReactElement | null {
  return renderGraphic(icon === undefined ? IconTag : icon, className)
}

export interface HeaderLeading {
  readonly className: string
  readonly icon?: HeaderGraphic | undefined
  /** Something else in the icon's place, such as an avatar. */
  readonly leading?: HeaderGraphic | undefined
}

export function renderLeading({ className, icon, leading }: HeaderLeading): ReactElement | null {
  return leading === undefined ? renderIcon(icon, className) : renderGraphic(leading, className)
}

function renderGraphic(graphic: HeaderGraphic, className: string): ReactElement | null {
  if (graphic === null) return null
  if (!isValidElement(graphic)) return createElement(graphic, { "aria-hidden": true, className })
  return cloneElement(graphic, {
    "aria-hidden": true,
    className: cn(className, getElementClassName(graphic))
  })
}

function getElementClassName(element: ReactElement<GraphicProps>): string | undefined {
  return element.props.className
}
